#pragma once

#include "hr/trips_components.h"
#include "personnel/civil_contracts/document_numbers.h"

// The registers of trips (RejestrDT), and the numbers that they give. A trip gets one only while the trips
// are shown as details of their employment.
class TripNumbers : public virtual TripsComponents {
public:
    TripNumbers();

    void FirstAndLastNr();     // of the trip that is being edited
    void rememberNumber();     // before an edit
    void replaceTakenNumber(); // before a post: by the first free one, with an information

    void FillRejestr(QStringList &D, bool AddEmpty) const; // the registers' names, with one for all of them

private:
    DocumentNumbers numbers;
};
