#pragma once

#include "benefits/benefit_components.h"
#include "benefits/sickness/leave_for_child.h"

// What an employee has taken of one kind of leave for a child.
struct ChildLeaveTaken {
    int days = 0, IloscCzesci = 0;
    int IloscCzesciArt821c = 0; // parts beside part-time work
    QString artykul;            // on which legal bases
    QString InneDzieci;         // the children that were born together with it
};

// Requests of paternity and parental leave. An approved one can make its benefit cards itself.
class ChildcareRequests : public virtual BenefitsComponents {
public:
    ChildcareRequests();

    // In the requests that begin by that day. What: a ChildLeave::Kind.
    static ChildLeaveTaken GetDniUrlopOjcowskiRodzicielski(int What, int x_i_dziecka, TDateTime Data);

private:
    void DzieciWnioskiUrlTBeforePost();
    void DzieciWnioskiUrlTAfterPost();

    void checkEntry() const;
    void checkEmploymentDates() const;
    void checkOtherRegisters() const;
    void checkLimits() const;
    bool isOnCard() const;
    ChildLeaveRequest currentRequest() const;
    std::vector<ChildLeaveRequest> otherRequests(int kind, bool onlyEarlier) const;
    void insertCards(std::span<const BenefitPeriod> periods, bool &added);

    int LastX_I_Wniosku = 0; // of the request that is being deleted
};
