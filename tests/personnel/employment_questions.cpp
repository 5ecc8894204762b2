// What other rules ask about the current employee and his employment.

#include "hr/administration_module.h"
#include "main/data.h"
#include "personnel/staff.h"

#include <QScopedValueRollback>

using namespace Qt::StringLiterals;
using namespace MainVar;

using EmploymentQuestions = Staff;

TEST_F(EmploymentQuestions, OptionsComeFromTheNearestUnitWithSettingsOfItsOwn) {
    enum Level { team = -1, department = 0, branch = 1 };
    const auto unit = [](Level level, bool own, bool ECP) {
        ExecQuery(
            u"INSERT INTO Dzial (X_J, Strukt, Indywidualne, ECP) SELECT COUNT(*)+1, :Level, :Own, :ECP FROM Dzial"_s,
            {{u"Level"_s, int(level)}, {u"Own"_s, own}, {u"ECP"_s, ECP}}, false, 60);
        return stored(u"SELECT MAX(X_I) FROM Dzial"_s).front().toInt();
    };
    const int ownTeam = unit(team, true, false), plainTeam = unit(team, false, false);
    const int ownDepartment = unit(department, true, true), plainDepartment = unit(department, false, true);
    const int ownBranch = unit(branch, true, false);
    for (RADOTable *lookup : {BDM->LkZespolT, PDM->LkDzialT, BDM->LkOddzialT})
        lookup->Requery();
    change(*DM->FirmT, {{u"ECP", true}});
    hire();

    const struct {
        int team, department, branch;
        bool structure, ECP;
    } cases[] = {
        {ownTeam, ownDepartment, ownBranch, true, false},
        {ownTeam, ownDepartment, ownBranch, false, true},
        {plainTeam, ownDepartment, ownBranch, true, true},
        {plainTeam, plainDepartment, ownBranch, true, false},
        {plainTeam, plainDepartment, ownBranch, false, true},
        {0, 999, 0, true, true},
    };
    for (const auto &row : cases) {
        SCOPED_TRACE(&row - cases);
        const QScopedValueRollback structure(mainExDzial, row.structure);
        change(*PDM->ZatrT,
               {{u"X_IZespol", row.team}, {u"X_IDzial", row.department}, {u"X_IOddzial", row.branch}});
        EXPECT_EQ(PDM->GetZatrIndParams(u"ECP"), row.ECP);
    }

    const QScopedValueRollback structure(mainExDzial, true);
    change(*PDM->ZatrT, {{u"X_IZespol", ownTeam}});
    BDM->LkZespolT->SetFilter(u"X_I=0"_s, {});
    EXPECT_FALSE(PDM->GetZatrIndParams(u"ECP")) << "behind a host's filter";
}
