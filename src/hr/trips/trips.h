#pragma once

#include "hr/trips_components.h"

// A business trip while somebody enters, stores or deletes it.
class Trips : public virtual TripsComponents {
public:
    Trips();

    // The trips are shown as details of the employment on which the personnel module stands. What depends on
    // an employment holds only then.
    bool isBoundToEmployment() const;
    void refuseWhenClosed() const; // the period in which the trip lies or lay

    // RODZ_SRODKA_LOK of a trip or leg: whether it may change, and what else the row then says of its means
    // of transport.
    void requirePrivateCar(const TField &kind) const;
    void takeTransport(TDataSet &row) const;

private:
    void bindTable();
    void bindFields();
    void DelegacjeTBeforeOpen();
    void DelegacjeTAfterOpen();
    void DelegacjeTBeforeInsert();
    void DelegacjeTNewRecord();
    void dropUnstoredDetails();
    void DelegacjeTBeforeEdit();
    void DelegacjeTBeforePost();
    void DelegacjeTBeforeDelete();
    void stampTrip();

    void countryChanged();
    void advanceChanged(const TField &amount);

    int OldDelegStatus = -1, OldDelegStatusRach = -1;
};
