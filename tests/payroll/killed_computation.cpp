// A program that is killed while it computes a pay list.

#include "payroll/pay_list.h"

#include <QRandomGenerator>

#include <csignal>
#include <sys/wait.h>
#include <thread>
#include <unistd.h>

using namespace Qt::StringLiterals;

namespace {

class KilledComputation : public PayList {
protected:
    // In a process of its own: computes the list over and over, each time with another pay.
    [[noreturn]] void computeForEver(int news) {
        Session::SetUp();
        for (const QStringView table : {u"PRACOWNICY", u"LISTY PŁAC", u"POZYCJE LISTY"})
            RApi::OpenTable(table.toString(), false);
        LDM->ListaT->Locate(u"X_I"_s, list);
        for (int pay = 5000;; pay += 10) {
            ExecQuery(u"UPDATE UMPRACA SET X_01Zadany=%1, X_01Wyliczony=%1"_s.arg(pay), false, 60);
            LDM->pzlstPrzeliczWszystkichZListy(pwzlSilent, false, false, false);
            if (::write(news, ".", 1) != 1)
                ::_exit(1);
        }
    }
};

} // namespace

TEST_F(KilledComputation, LeavesEachPositionWhollyOldOrWhollyNew) {
    for (const char16_t *surname : {u"Lis", u"Wilk", u"Ryś", u"Żuk"}) {
        hire(surname);
        conclude(day(2020, 1, 1));
        enter();
    }
    LDM->pzlstPrzeliczWszystkichZListy(pwzlAloud, false, false, false);
    RApi::ApiFinalize(); // a copy of an open database would believe in its parent's locks

    const auto count = [this](const QString &condition) {
        return installation.open(Installation::prefix.toString() + u"_dane_1"_s)
            ->execute(u"SELECT COUNT(*) FROM NPOZLIST P JOIN POZLSYS F ON F.X_I_POZL=P.X_I "
                      u"JOIN POZLSKL A ON A.X_I_POZL=P.X_I AND A.X_IP=1 "
                      u"JOIN POZLSKL B ON B.X_I_POZL=P.X_I AND B.X_IP=2 WHERE "_s + condition)
            .front()
            .rows->integer(0, 0);
    };
    int computed = 0;
    for (int kill = 0; kill < 6; ++kill) {
        // Else the login would wait for a sign of life from the session that was killed.
        installation.open(Installation::prefix.toString() + u"_bin"_s)->execute(u"UPDATE USERS SET X_InUse=0"_s);
        int ends[2];
        ASSERT_EQ(::pipe(ends), 0);
        const pid_t program = ::fork();
        if (program == 0)
            computeForEver(ends[1]);
        ::close(ends[1]);
        char sign;
        ASSERT_EQ(::read(ends[0], &sign, 1), 1) << "it never computed";
        std::this_thread::sleep_for(std::chrono::milliseconds(QRandomGenerator::global()->bounded(200)));
        ::kill(program, SIGKILL);
        ::waitpid(program, nullptr, 0);
        ::close(ends[0]);
        EXPECT_EQ(count(u"P.PodstWymER=F.WW AND F.WW=A.WW AND A.WW=10*B.WW"_s), 5) << "after kill " << kill;
        computed += count(u"A.WW>5000"_s) > 0;
    }
    EXPECT_GT(computed, 0);
}
