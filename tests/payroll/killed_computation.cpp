// A program that is killed while it computes pay lists.

#include "main/data.h"
#include "payroll/interpreter/compiler.h"
#include "payroll/pay_list.h"
#include "payroll/programs_on_lists.h"

#include <QRandomGenerator>

#include <thread>

using namespace Qt::StringLiterals;

namespace {

void pauseUpTo(int milliseconds) {
    std::this_thread::sleep_for(std::chrono::milliseconds(QRandomGenerator::global()->bounded(milliseconds)));
}

class KilledComputation : public PayList {
protected:
    void SetUp() override {
        PayList::SetUp();
        change(*DM->FirmT, {{u"RemExpl", true}});
        for (const char16_t *surname : {u"Lis", u"Wilk", u"Ryś", u"Żuk"}) {
            hire(surname);
            conclude(day(2020, 1, 1));
            enter();
        }
        LDM->pzlstPrzeliczWszystkichZListy(pwzlAloud, false, false, false);
        add(*PDM->UmZlecT, {{u"Data_zawarcia_umowy", day(2024, 3, 4)},
                            {u"Data_zakonczenia_pracy", day(2024, 3, 8)},
                            {u"Kwota", 1000}});
        const int definition = define(u"Zlecenia"_s, {}, {SysField::TKwUmZlec}, {{u"X_NOKART", true}});
        listOfMandates = addList(day(2024, 4, 10), {{u"X_IDefList", definition}});
        enter();
        compute();
        RApi::ApiFinalize(); // a copy of an open database would believe in its parent's locks
    }

    // In a process of its own: computes the list over and over, each time with another pay, and pays the
    // mandate, which is taken back each time.
    [[noreturn]] void computeForEver(const std::function<void()> &finishedStep) {
        Session::SetUp();
        for (const QStringView table :
             {u"PRACOWNICY", u"LISTY PŁAC", u"POZYCJE LISTY", u"AKTUALNE ZATRUDNIENIA (WSZYSTKIE)"})
            RApi::OpenTable(table.toString(), false);
        for (int pay = 5000;; pay += 10) {
            LDM->ListaT->Locate(u"X_I"_s, list);
            ExecQuery(u"UPDATE UMPRACA SET X_01Zadany=%1, X_01Wyliczony=%1"_s.arg(pay), false, 60);
            LDM->pzlstPrzeliczWszystkichZListy(pwzlSilent, false, false, false);
            LDM->ListaT->Locate(u"X_I"_s, listOfMandates);
            if (LDM->PozListT->HasRecords())
                LDM->PozListT->Delete();
            PDM->ZatrAllT->Last();
            add(*LDM->PozListT, {});
            LDM->pzlstPrzelicz(pwzlSilent);
            finishedStep();
        }
    }

    // Of the company's rows, as any other program finds them.
    qint64 count(const QString &rows) const {
        return installation.open(Installation::prefix.toString() + u"_dane_1"_s)
            ->execute(u"SELECT COUNT(*) FROM "_s + rows)
            .front()
            .rows->integer(0, 0);
    }

    // Positions whose own row, components, field and explanation tell of the same pay: "5 010,00" there.
    qint64 wholePositions() const {
        return count(
            u"NPOZLIST P JOIN POZLSYS F ON F.X_I_POZL=P.X_I "
            u"JOIN POZLSKL A ON A.X_I_POZL=P.X_I AND A.X_IP=1 "
            u"JOIN POZLSKL B ON B.X_I_POZL=P.X_I AND B.X_IP=2 "
            u"JOIN EXPOZLIST E ON E.X_IPozListy=P.X_I "
            u"WHERE P.PodstWymER=F.WW AND F.WW=A.WW AND A.WW=10*B.WW AND E.Wyjasnienia LIKE "
            u"'%|arrWw%1='+LEFT(CAST(A.WW AS int),1)+'_'+RIGHT(CAST(A.WW AS int),3)+',00|%'"_s.arg(basicPay));
    }

    int listOfMandates = 0;
};

} // namespace

TEST_F(KilledComputation, LeavesEachPositionWhollyOldOrWhollyNew) {
    int computed = 0, paid = 0;
    for (const int steps : {1, 2, 1, 1}) { // the second step stores another pay than the first
        // Else the login would wait for a sign of life from the session that was killed.
        installation.open(Installation::prefix.toString() + u"_bin"_s)->execute(u"UPDATE USERS SET X_InUse=0"_s);
        Process program([this](const auto &finishedStep) { computeForEver(finishedStep); });
        for (int step = 0; step < steps; ++step)
            ASSERT_TRUE(program.awaitStep()) << "it never computed";
        if (computed > 0) // the first ones are killed while the mandate is paid
            pauseUpTo(200);
        program.kill();
        EXPECT_EQ(wholePositions(), 5);
        const qint64 paysMandate =
            count(u"NPOZLIST P JOIN RatyUm R ON R.X_IPozList=P.X_I AND R.X_IUmowa=P.X_IUmowa "
                  u"JOIN POZLSYS F ON F.X_I_POZL=P.X_I AND F.WW=R.Kwota"_s);
        EXPECT_EQ(count(u"RatyUm WHERE X_IPozList>0"_s), paysMandate);
        EXPECT_EQ(count(u"NPOZLIST WHERE X_NazwaUmowy=%1"_s.arg(nuUmZlec)), paysMandate);
        computed += count(u"POZLSKL WHERE X_IP=1 AND WW>5000"_s) > 0;
        paid += paysMandate > 0;
    }
    EXPECT_GT(computed, 0);
    EXPECT_GT(paid, 0);
}

// Loans, garnishments, savings, leave and benefit cards included.
TEST_F(ProgramsOnLists, GetTheFiguresOfAnUndisturbedOneAfterBeingKilled) {
    const std::vector<int> lists = {salaries, otherSalaries, bonusOfLis};
    const QStringList expected = computedAlone(lists);
    size_t computed = 0;
    const auto computeTheOthers = [&](const auto &finishedStep) {
        logInAsAdministrator(installation);
        finishedStep();
        for (size_t next = computed; next < lists.size(); ++next) {
            compute(lists[next]);
            finishedStep();
        }
    };
    for (int kill = 0; kill < 3; ++kill) {
        Process program(computeTheOthers);
        ASSERT_TRUE(program.awaitStep());
        pauseUpTo(200);
        program.kill();
        computed += size_t(program.stepsUntilTheEnd());
    }
    EXPECT_TRUE(Process(computeTheOthers).succeeds());
    EXPECT_THAT(differences(contents(installation), expected), testing::IsEmpty());
}
