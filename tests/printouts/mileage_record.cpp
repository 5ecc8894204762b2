/*
 * Prints the mileage record of one employee and checks how its address looks when the street is
 * hidden.
 */
#include "printouts/mileage/mileage_record.h"

#include "personnel/staff.h"
#include "support/page_text.h"

using namespace Qt::StringLiterals;
using testing::HasSubstr;

using MileageRecord = Staff;

TEST_F(MileageRecord, HidesAnAddressThatTheUserMayNotSee) {
    hire();
    change(*PDM->AdresT, {{u"M_Miejscowosc", u"Łódź"_s}, {u"M_Ulica", u"Długa"_s}, {u"M_Nr_domu", u"7"_s}});
    // The right hides Z_Ulica, while the street was entered in M_Ulica; stars must still replace
    // it.
    PDM->AdresT->ColumnRights = {{.FieldName = u"Z_Ulica"_s, .Hidden = true}};
    const QString path = installation.folder() + u"/mileage.htm"_s;
    FillEwPrzebiegu(path, 3, 2024, 0, true, true, true);
    EXPECT_THAT(readable(pageIn(path)), HasSubstr("Nowak Anna Łódź, ***** 7 Lp"));
}
