#pragma once

#include "hr/administration_components.h"
#include "personnel/pay_answers/kept_for_position.h"
#include "platform/system/money.h"

struct DatedEquipment;

// The records card: what an employment was issued, until when it serves, and what it cost when it didn't.
class EquipmentRecords : public virtual AdministrationComponents {
public:
    EquipmentRecords();
    ~EquipmentRecords() override;

    // Of the current employment's rows that fall due in the period, the equivalents in money (Mode 1) or
    // those for other items (2); or what it owes for items that were liquidated in it (3).
    Money GetEkwiwalent(int Mode, TDateTime DataOd, TDateTime DataDo);

private:
    void followSeasonOf(const TField &item);

    int formerItem = 0; // of the row being edited, until it gets another one
    KeptForPosition<int, std::vector<DatedEquipment>> records; // by employment
};
