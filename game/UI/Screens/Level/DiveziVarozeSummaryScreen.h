// What came of a trial. It isn't shown yet.
#pragma once

class DiveziVarozeSummaryScreen {
public:
    void SetActive(bool /*active*/, int /*padId*/) {}
};
