#include "personnel/contracts/contract_kinds.h"
#include "worktime/on_shifts.h"

#include <random>

using namespace Qt::StringLiterals;

namespace {

// March 2024 of somebody who clocks in and works by a plan. The seventh is a Thursday.
class CardWalks : public OnShifts {
protected:
    static constexpr CardMonth march = {2024, 3};

    void SetUp() override {
        AtWork::SetUp();
        setOptions({u"ECP", u"ECPN"});
        sql(u"UPDATE KALENDAR SET ETAT=1"_s);
    }

    static Variant hour(int number) { return Variant::dateTime(encodeTime(number, 0, 0)); }

    static void work(int number, int from, int to) {
        editCard(march.year, march.month);
        dtmTabele->GetECP(number);
        add(*dtmTabele->tblECP, {{u"GFWE", hour(from)}, {u"GFWY", hour(to)}});
        dtmTabele->AnalizujDzien(number, true);
        dtmTabele->tblKartaPracy->Post();
    }
    static void forgetWork(int number) {
        editCard(march.year, march.month);
        dtmTabele->DeleteFromECP(number);
        dtmTabele->LiczFaktyczneNadgodziny();
        dtmTabele->tblKartaPracy->Post();
    }
    static void halveFromThe5th() {
        PDM->UmPracaBeforeInsert(tuZmiana);
        add(*PDM->UmPracaT, {{u"Data_zmiany_warunkow", march.day(5)}, {u"Etat_licznik", 2}});
    }
    static void fallIll(int first, int last) { putSickness(0, march.day(first), march.day(last)); }
    static void recover(int first) {
        sql(u"DELETE FROM KART_ZAS WHERE X_I_HISTORII=%1 AND OKRES_OD='%2'"_s.arg(employment())
                .arg(u"202403%1"_s.arg(first, 2, 10, QChar(u'0'))));
    }

    static QStringList result() {
        read(march.year, march.month);
        QStringList days;
        for (int number = 1; number <= monthTotals; ++number) {
            const NominalDay &nominal = arrDniNominalne[number];
            days += u"%1: %2 %3, %4 %5 %6 %7"_s.arg(number)
                        .arg(nominal.NDP)
                        .arg(nominal.NGP)
                        .arg(arrKartaPracy[number].code())
                        .arg(arrKartaPracy[number][workedRow])
                        .arg(arrKartaPracy[number][overtime50Row])
                        .arg(arrKartaPracy[number][overtime100Row]);
        }
        return days +
               stored(u"SELECT E.DZIEN, E.GPFAKT, E.G50FAKT, E.G100FAKT FROM ECP E JOIN NKART_PR K ON "
                      u"K.X_I=E.X_I_KARTY WHERE K.X_I_HISTORII=%1 ORDER BY E.DZIEN"_s.arg(employment()));
    }
};

} // namespace

TEST_F(CardWalks, EndWhereTheStraightRoadEnds) {
    struct Step {
        QStringView name;
        std::function<void()> take, takeBack;
    };
    const std::vector<Step> steps = {
        {u"plan",
         [] {
             planShifts(march, {4, 5, 6, 7, 9});
         },
         [] {
             planShifts(march, {4, 5, 6, 7, 8});
         }},
        {u"long Monday", [] { work(4, 8, 18); }, [] { forgetWork(4); }},
        {u"Saturday", [] { work(9, 8, 17); }, [] { forgetWork(9); }},
        {u"Friday off", [] { work(8, 8, 12); }, [] { forgetWork(8); }},
        {u"sick note", [] { fallIll(5, 6); }, [] { recover(5); }},
    };
    const std::vector<Step> mistakes = {
        {u"sick on Monday", [] { fallIll(4, 4); }, [] { recover(4); }},
        {u"work while sick", [] { work(5, 8, 19); }, [] { forgetWork(5); }},
        {u"half time", [] { halveFromThe5th(); }, [] { PDM->UmPracaT->Delete(); }},
    };
    for (const Step &step : steps)
        step.take();
    const QStringList straight = result();

    for (const unsigned seed : {1u, 2u, 3u}) {
        takeOn(u"Lis", day(2020, 1, 1));
        std::mt19937 dice(seed);
        QStringList walk;
        const auto go = [&](const Step &step, bool back = false) {
            walk += (back ? u"-"_s : QString()) + step.name.toString();
            (back ? step.takeBack : step.take)();
        };
        std::vector<Step> open = steps;
        while (!open.empty()) {
            const Step &mistake = mistakes[dice() % mistakes.size()];
            const size_t next = dice() % open.size();
            const bool errs = dice() % 2 == 0, undoes = dice() % 4 == 0;
            if (errs)
                go(mistake);
            go(open[next]);
            if (errs)
                go(mistake, true);
            if (undoes)
                go(open[next], true);
            else
                open.erase(open.begin() + std::ptrdiff_t(next));
        }
        EXPECT_EQ(result(), straight) << seed << ": " << walk.join(u", "_s).toStdString();
    }
}
