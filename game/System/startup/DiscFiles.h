// Lets the rendering engine open files by name from the disc.
#pragma once

void InstallDiscFiles();
