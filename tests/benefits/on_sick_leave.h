#pragma once

#include "benefits/benefits_module.h"
#include "benefits/sickness/benefit_codes.h"
#include "support/zloty.h"
#include "worktime/at_work.h"

inline TDateTime in2024(int month, int dayOfMonth) { return day(2024, month, dayOfMonth); }

// Anna Nowak, born in 1985, may be ill: her firm pays the insurer's benefits too. The program's day is
// 14 June 2024.
class OnSickLeave : public AtWork {
protected:
    void SetUp() override {
        AtWork::SetUp();
        MainVar::mainCurDate = day(2024, 6, 14);
        MainVar::mainActYear = 2024;
        bornOn(day(1985, 5, 1));
        setOptions({u"UprWypZas"});
        ZDM->KartZasT->Reopen();
        reported();
    }

    static void bornOn(TDateTime birth) { change(*PDM->PracDaneT, {{u"Data_urodzenia", birth}}); }

    // Enters a card by its rules, and gives its X_I; the table then stands on the last piece of a split one.
    // The series and the number keep the warnings about them away.
    static int enter(TDateTime from, TDateTime to, Values more = {}) {
        RADOTable &cards = *ZDM->KartZasT;
        cards.Insert();
        const Finally leaveNothingHalfDone([&] { cards.Cancel(); });
        cards[u"OKRES_OD"].SetAsDateTime(from);
        cards[u"OKRES_DO"].SetAsDateTime(to);
        cards[u"SERIA"].SetAsString(QStringLiteral("ZA"));
        cards[u"NR"].SetAsString(QStringLiteral("1"));
        for (const auto &[name, value] : more)
            cards.FieldByName(name).SetValue(value);
        const int key = cards[u"X_I"].AsInteger();
        cards.Post();
        return key;
    }

    static RADOTable &card(int key) {
        EXPECT_TRUE(ZDM->KartZasT->Locate(QStringLiteral("X_I"), key));
        return *ZDM->KartZasT;
    }

    // Those columns of the employment's cards, in the order of their dates.
    static QStringList onCards(QStringView columns) {
        return stored(QStringLiteral("SELECT %1 FROM KART_ZAS WHERE X_I_HISTORII=%2 ORDER BY OKRES_OD, X_I")
                          .arg(columns)
                          .arg(employment()));
    }
};
