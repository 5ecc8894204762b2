// Two programs that compute pay lists of one firm.

#include "payroll/positions/list_positions.h"
#include "payroll/programs_on_lists.h"

using testing::IsEmpty;

namespace {

class ListsComputedAtOnce : public ProgramsOnLists {};

void begin(Process &one, Process &other) {
    for (Process *program : {&one, &other})
        program->awaitPause();
    for (Process *program : {&one, &other})
        program->goOn();
}

// As a host does who shows what it has computed before he stores it.
void beginWithFirstPosition(int list) {
    LDM->ListaT->Locate(QStringLiteral("X_I"), list);
    LDM->PozListT->First();
    LDM->PozListT->Edit();
    LDM->lstCompile();
}

} // namespace

TEST_F(ListsComputedAtOnce, GetTheFiguresThatEachGetsAlone) {
    const QStringList expected = computedAlone({salaries, otherSalaries});
    Process one([&](const auto &) {
        logInAsAdministrator(installation);
        Process::pause();
        compute(salaries);
    });
    Process other([&](const auto &) {
        logInAsEwa(installation);
        Process::pause();
        compute(otherSalaries);
    });
    begin(one, other);
    EXPECT_TRUE(one.succeeds() && other.succeeds());
    EXPECT_THAT(differences(contents(installation), expected), IsEmpty());
}

// Else the bonus would pay the same leave and sickness as the salary, and both would take the relief.
TEST_F(ListsComputedAtOnce, RefuseAPositionThatAnotherOfTheEmployeeHasOvertaken) {
    const QStringList expected = computedAlone({salaries, bonusOfLis});
    Process host([&](const auto &) {
        logInAsEwa(installation);
        beginWithFirstPosition(bonusOfLis);
        Process::pause();
        if (refusalOf([] { LDM->PozListT->Post(); }) != mustBeComputedAgain)
            throw Exception(QStringLiteral("The bonus was stored."));
        LDM->lstCompile();
        LDM->PozListT->Post();
    });
    host.awaitPause();
    Process other([&](const auto &) {
        logInAsAdministrator(installation);
        compute(salaries);
    });
    EXPECT_TRUE(other.succeeds());
    host.goOn();
    EXPECT_TRUE(host.succeeds());
    EXPECT_THAT(differences(contents(installation), expected), IsEmpty());
}

TEST_F(ListsComputedAtOnce, HaveNobodyTwiceWhomTwoUsersEnter) {
    const auto enterAll = [this](void (*logIn)(const Installation &)) {
        return [this, logIn](const auto &) {
            logIn(installation);
            LDM->ListaT->Locate(QStringLiteral("X_I"), salaries);
            Process::pause();
            constexpr int allEmployments = 3;
            PDM->NewZatrInsert(EnteringOnLists::payList, allEmployments, false);
        };
    };
    Process one(enterAll(logInAsAdministrator)), other(enterAll(logInAsEwa));
    begin(one, other);
    EXPECT_TRUE(one.succeeds() && other.succeeds());
    const QStringList positions =
        contents(installation).filter(QStringLiteral("NPOZLIST X_ILista=%1 ").arg(salaries));
    EXPECT_EQ(positions.size(), 5);
}
