#pragma once

#include "personnel/contracts/contract_state.h"

// When the contract in UmPracaT ends: by its kind, or by a notice. Columns are given by their names.
class ContractEndings : public virtual ContractState {
public:
    ContractEndings();

    // During an edit an open contract loses its end and a fixed-term one gets one. With the flag a trial
    // period is three months again. A termination stays as it is.
    void umpracaCheckDates(bool ZmienDateZakProbny);

    enum NoticeMode { fullNotice, shortenedNotice };
    void umpracaSetDataKoncowa(QStringView OkresWypow, QStringView DataWypow, NoticeMode mode,
                               QStringView DataKoncowa);
    TDateTime GetHalfDataKoncowa(QStringView OkresWypow, QStringView DataKoncowa) const;

private:
    void bindNoticeOfTerms();
    void bindTermination();
    void showModeOnTerminationsOnly();
    void UmPracaTTrybwypowumChange();
};
