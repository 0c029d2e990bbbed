// What came of a level. It isn't shown yet.
#pragma once

class SummaryScreen {
public:
    void SetActive(bool /*active*/, int /*padId*/) {}
};
