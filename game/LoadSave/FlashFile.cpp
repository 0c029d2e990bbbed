/*
 * Works on saved files one job at a time, with asynchronous NAND commands. The public functions
 * queue a Job, whose begin function starts its first command. Each answer passes through OnAnswer
 * to the step that Await has set, which starts the next command or ends the job. End takes the job
 * out, begins the next one and calls the finished one's done function. All jobs share the file
 * handle, the command block and the step, so only the front job may have a command running.
 */
#include "game/LoadSave/FlashFile.h"

#include <algorithm>
#include <deque>
#include <string>
#include <vector>

#include "game/LoadSave/BrokenMemory.h"
#include "game/System/Core/DebugChannels.h"

namespace LoadSave::FlashFile {

namespace {

// The designated initializers below rely on the order of these fields. The begin functions are
// plain pointers and can't capture anything, so whatever they need travels in the job.
struct Job {
    void (*begin)(Job& job) = nullptr;
    std::string path = {};
    std::vector<uint8_t> bytes = {};
    Done done = nullptr;
    Target target = Existing;
    uint32_t blocks = 0, inodes = 0;
    Result result = {};
};

// Running commands hold pointers into the front job. A deque keeps its elements in place when
// others are added at the end; a vector would move them.
std::deque<Job> s_jobs;  // the first one is running
NANDFileInfo s_file;
NANDCommandBlock s_block;
void (*s_step)(Job& job, int32_t result);  // what the running command's answer leads to

const char* GetText(int32_t error) {
    static constexpr std::pair<NANDResult, const char*> kTexts[] = {
        {NAND_RESULT_CORRUPT, "the memory is damaged"}, {NAND_RESULT_ECC_CRIT, "damaged"},
        {NAND_RESULT_EXISTS, "exists already"},         {NAND_RESULT_NOEXISTS, "doesn't exist"},
        {NAND_RESULT_AUTHENTICATION, "not the game's"}, {NAND_RESULT_UNKNOWN, "unknown error"},
    };
    const auto text = std::ranges::find(kTexts, error, [](const auto& entry) { return entry.first; });
    return text == std::end(kTexts) ? "failed" : text->second;
}

// Reading and writing answer with a count of bytes, so only negative results are errors. The step
// comes last because it may end the job and remove it from the queue, and the log still needs its
// path.
void OnAnswer(int32_t result, NANDCommandBlock*) {
    if (result < 0) DBG_SECTION(DCS_IO, "Saved file \"%s\": %s", s_jobs.front().path.c_str(), GetText(result));
    EndIfMemoryIsBroken(result);
    s_step(s_jobs.front(), result);
}

// A command that is refused at once has its answer already.
void Await(int32_t started, void (*step)(Job& job, int32_t result)) {
    s_step = step;
    if (started != NAND_RESULT_OK) OnAnswer(started, &s_block);
}

// Begins the job only if it is alone; otherwise End gets to it. If its commands are refused at
// once, done may have been called before this returns.
void Add(Job job) {
    s_jobs.push_back(std::move(job));
    if (s_jobs.size() == 1) s_jobs.front().begin(s_jobs.front());
}

// The job is moved out first, so its bytes outlive its place in the queue until done returns. As
// it is already gone from the queue, done may add new jobs. Callers must not touch their Job
// reference after this.
void End() {
    Job job = std::move(s_jobs.front());
    s_jobs.pop_front();
    if (!s_jobs.empty()) s_jobs.front().begin(s_jobs.front());
    job.result.bytes = job.bytes;
    if (job.done) job.done(job.result);
}

void EndWithAnswer(Job& job, int32_t result) {
    job.result.open = result;
    End();
}

// Ends the job whatever the cancelling answers. That answer isn't kept, so the result still shows
// the step that failed.
void Cancel() {
    Await(NANDSimpleSafeCancelAsync(&s_file, OnAnswer, &s_block), [](Job&, int32_t) { End(); });
}

void Close(Job&) {
    Await(NANDCloseAsync(&s_file, OnAnswer, &s_block), [](Job& job, int32_t result) {
        job.result.close = result;
        result == NAND_RESULT_OK ? End() : Cancel();
    });
}

void AwaitCreation(Job& job, void (*step)(Job& job, int32_t result)) {
    Await(NANDCreateAsync(job.path.c_str(), NAND_PERMISSION_OWNER_READ_WRITE, 0, OnAnswer, &s_block), step);
}

void BeginRead(Job& job) {
    Await(NANDOpenAsync(job.path.c_str(), &s_file, NAND_ACCESS_READ, OnAnswer, &s_block), [](Job& job, int32_t result) {
        job.result.open = result;
        if (result != NAND_RESULT_OK) return Cancel();
        const auto size = static_cast<uint32_t>(job.bytes.size());
        Await(NANDReadAsync(&s_file, job.bytes.data(), size, OnAnswer, &s_block), [](Job& job, int32_t result) {
            // Closes the file even if reading failed; moved then holds the error. If fewer bytes
            // come than were asked for, say 40 of 64, moved is 40 and the last 24 bytes stay zero.
            job.result.moved = result;
            Close(job);
        });
    });
}

void MakeAndWrite(Job& job);

void BeginWrite(Job& job) {
    Await(NANDOpenAsync(job.path.c_str(), &s_file, NAND_ACCESS_WRITE, OnAnswer, &s_block),
          [](Job& job, int32_t result) {
              job.result.open = result;
              if (result == NAND_RESULT_NOEXISTS && job.target == Any) return MakeAndWrite(job);
              if (result != NAND_RESULT_OK) return Cancel();
              const auto size = static_cast<uint32_t>(job.bytes.size());
              Await(NANDWriteAsync(&s_file, job.bytes.data(), size, OnAnswer, &s_block), [](Job& job, int32_t result) {
                  job.result.moved = result;
                  // A short write counts as failed: with 60 of 100 bytes written the job is
                  // cancelled, not closed, and moved stays 60.
                  result == static_cast<int32_t>(job.bytes.size()) ? Close(job) : Cancel();
              });
          });
}

void MakeAndWrite(Job& job) {
    // Keeps the two functions from calling each other endlessly: if the file is still not found
    // after its creation, BeginWrite now cancels instead of coming back here.
    job.target = Existing;
    AwaitCreation(job, [](Job& job, int32_t result) {
        job.result.open = result;
        job.result.notMade = result != NAND_RESULT_OK;
        result == NAND_RESULT_OK ? BeginWrite(job) : End();
    });
}

}  // namespace

void CheckSpace(uint32_t blocks, uint32_t inodes, Done done) {
    const auto begin = [](Job& job) {
        // The command writes its finding into the job's own result; its answer goes into open.
        Await(NANDCheckAsync(job.blocks, job.inodes, &job.result.missing, OnAnswer, &s_block), EndWithAnswer);
    };
    Add({.begin = begin, .done = std::move(done), .blocks = blocks, .inodes = inodes});
}

void Create(const char* path, Done done) {
    const auto begin = [](Job& job) { AwaitCreation(job, EndWithAnswer); };
    Add({.begin = begin, .path = path, .done = std::move(done)});
}

void Read(const char* path, uint32_t size, Done done) {
    Add({.begin = BeginRead, .path = path, .bytes = std::vector<uint8_t>(size), .done = std::move(done)});
}

// Copies the bytes, so the caller may change or free its buffer at once.
void Write(const char* path, std::span<const uint8_t> bytes, Target target, Done done) {
    Add({.begin = BeginWrite,
         .path = path,
         .bytes = {bytes.begin(), bytes.end()},
         .done = std::move(done),
         .target = target});
}

// Commands and queued jobs still run to their end, the writes included; only nobody is told. For
// callers whose done functions refer to something that is about to go.
void Forget() {
    for (Job& job : s_jobs) job.done = nullptr;
}

}  // namespace LoadSave::FlashFile
