#pragma once

#include "hr/administration_components.h"

#include <map>

// A quantity of an item that the employee may have, or has until some day.
struct TTab {
    QString Nazwa;
    int Ilosc = 0;
    TDateTime Termin = 0; // 0: he is entitled to it and has not got it
    TDateTime DataWydania = 0;
    int PrzyslugujePo = 0;      // a packed period
    int c1 = 0, c2 = 0, c3 = 0; // the values of the item's features
};

struct TIWypos {
    std::vector<TTab> Tab;

    // What has the same day is added up. Whatever he has got is taken from what he is entitled to.
    void DodajDoTab(const TTab &entry);
};

// Holds what the current employee was issued against what his position entitles him to.
class EquipmentCheck : public virtual AdministrationComponents {
public:
    std::map<int, TIWypos> IWyposTab; // by item

    // Fills IWyposTab. RazemZNieruchomosciami leaves immovable items out.
    bool SprawdzWyposazenie(bool RazemZNieruchomosciami);

private:
    void addEntitlements(int position, const QString &whichItems);
    void addRecords(int employment, const QString &whichItems);
};
