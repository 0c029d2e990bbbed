// What came of the whole game. It isn't shown yet.
#pragma once

class EndSummaryScreen {
public:
    void SetActive(bool /*active*/, int /*padId*/) {}
};
