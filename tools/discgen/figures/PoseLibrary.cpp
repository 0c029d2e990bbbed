/*
 * Reads the skeletons and clips of the pose files into two maps by name and refuses a name that
 * its map already has. Clips are set aside in a first pass and added in a second, since each looks
 * up its skeleton while it is made. A clip keeps a reference to that skeleton, which stays valid
 * because a std::map doesn't move its elements when others are added.
 */
#include "tools/discgen/figures/PoseLibrary.h"

#include "tools/discgen/source/Sources.h"

namespace discgen {

PoseLibrary::PoseLibrary(Sources& sources) {
    std::vector<Statement> clips;  // wait for the skeletons of all files
    sources.ForEach("poses", ".pose", [&](const Statement& statement) {
        statement.Head() == "clip" ? clips.push_back(statement) : Add(statement);
    });
    for (const Statement& clip : clips) sources.Try([&] { Add(clip); });
}

void PoseLibrary::Add(const Statement& statement) {
    constexpr size_t kLongestClipName = 27;  // the game keeps 31 characters, ".anm" included
    Words words(statement);
    const std::string& name = words.Text("a name");
    bool isNew = false;
    if (statement.Head() == "skeleton") {
        isNew = m_skeletons.try_emplace(name, statement).second;
    } else if (statement.Head() == "clip") {
        if (name.size() > kLongestClipName) statement.Fail("the name is longer than 27 characters");
        isNew = m_clips.try_emplace(name, statement, FindSkeleton(words.Text("a skeleton"), statement)).second;
    } else {
        statement.Fail("a file of poses has skeletons and clips");
    }
    if (!isNew) statement.Fail("\"" + name + "\" is there twice");
}

// Fail has to leave this method, as the iterator is dereferenced behind it.
const Skeleton& PoseLibrary::FindSkeleton(const std::string& name, const Statement& user) const {
    const auto found = m_skeletons.find(name);
    if (found == m_skeletons.end()) user.Fail("there is no skeleton \"" + name + "\"");
    return found->second;
}

const Clip& PoseLibrary::FindClip(const std::string& name, const Statement& user) const {
    const auto found = m_clips.find(name);
    if (found == m_clips.end()) user.Fail("there is no clip \"" + name + "\"");
    return found->second;
}

}  // namespace discgen
