#pragma once

#include "personnel/personnel_components.h"
#include "personnel/registers/remote_work_cards.h"

// The periods in which the employee of the current employment works from elsewhere.
class RemoteWork : public virtual PersonnelComponents {
public:
    RemoteWork();

private:
    void PracaZdalnaTBeforeOpen();
    void PracaZdalnaTBeforeInsert();
    void PracaZdalnaTNewRecord();
    void PracaZdalnaTBeforeEdit();
    void PracaZdalnaTBeforePost();
    void PracaZdalnaTBeforeDelete();
    void PracaZdalnaTPracaZdalnaODValidate();
    void PracaZdalnaTPracaZdalnaDOValidate();

    RemotePeriod currentRemotePeriod() const;
    void refuseRemoteOverlap(const RemotePeriod &period) const;

    // The row as it was when the edit began.
    int OldPZStatus = -1;
    RemotePeriod remotePeriodBefore;
};
