#include "platform/system/window_messages.h"
#include "tables/editing.h"
#include "tables/three_levels.h"

#include <random>

using namespace Qt::StringLiterals;
using testing::ElementsAre;
using testing::IsEmpty;

using Waiting = ThreeLevels;
INSTANTIATE_TEST_SUITE_P(Links, Waiting, testing::Combine(testing::Bool(), testing::Bool()));

TEST_P(Waiting, ADetailIsReadOnceAtTheFirstLook) {
    const std::pair<const char *, std::function<bool()>> looks[] = {
        {"field", [&] { return payment() == u"b11"; }},
        {"Eof", [&] { return !payments.Eof(); }},
        {"Bof", [&] { return payments.Bof(); }},
        {"IsEmpty", [&] { return !payments.IsEmpty(); }},
        {"count", [&] { return payments.RecordCount() == 2; }},
        {"RecNo", [&] { return payments.RecNo() == 1; }},
        {"move", [&] { return payments.MoveBy(5) == 1; }},
        {"locate", [&] { return payments.Locate(u"Opis"_s, u"b12"_s); }},
        {"lookup", [&] { return payments.Lookup(u"X_I"_s, 6, u"Opis"_s) == Variant(u"b12"_s); }},
        {"requery", [&] { return payments.Requery(), payment() == u"b11"; }},
        {"reopen", [&] { return payments.ForceReopen(), payments.RecordCount() == 2; }},
        {"count on the server", [&] { return payments.P_RecordCount() == 2; }},
    };
    for (const auto &[name, look] : looks) {
        goTo(3);
        ASSERT_TRUE(payments.NoRecords());
        statements.clear();
        people.First();
        people.Next();
        EXPECT_THAT(statements, IsEmpty()) << name;
        EXPECT_TRUE(look()) << name;
        EXPECT_EQ(readsOf(u"RATA"_s), 1) << name;
    }
}

TEST_P(Waiting, WhatCouldSeeTheReadingGetsItAtOnce) {
    TDataSource source;
    source.SetDataSet(&payments);
    TADOQuery plain;
    const auto nothing = [](auto &&...) {};
    const std::pair<const char *, std::function<void(bool)>> watchers[] = {
        {"window", [&](bool on) { payments._LFormHandle = on ? 77 : 0; }},
        {"before scroll", [&](bool on) { payments.BeforeScroll = on ? nothing : TDataSetNotifyEvent(); }},
        {"after scroll", [&](bool on) { payments.AfterScroll = on ? nothing : TDataSetNotifyEvent(); }},
        {"data change",
         [&](bool on) { source.OnDataChange = on ? nothing : decltype(source.OnDataChange)(); }},
        {"plain query", [&](bool on) { plain.SetDataSource(on ? &source : nullptr); }},
    };
    for (const auto &[name, watch] : watchers) {
        goTo(1);
        statements.clear();
        watch(true);
        goTo(2);
        EXPECT_GE(readsOf(u"RATA"_s), 1) << name;
        EXPECT_FALSE(payments.Waits()) << name;
        watch(false);
    }
}

TEST_P(Waiting, ItReadsForTheRowThatWasNoted) {
    goTo(2);
    people.DisableLFormCtrls();
    people.First();
    contracts.DisableControls();
    contracts.DisableMasterDetail = true;
    EXPECT_EQ(payment(), u"b11"_s);
}

TEST_P(Waiting, ThereAndBackEndsOnTheFirstRow) {
    payments.Last();
    goTo(2);
    goTo(1);
    EXPECT_EQ(payment(), u"a11"_s);
}

TEST_P(Waiting, SavingPositionsAndClosingWakeNobody) {
    contracts.Last();
    payments.Last();
    statements.clear();
    people._Requery(false, true, true);
    people.DisableLFormAll({}, {});
    people.Last();
    people.EnableLFormAll();
    EXPECT_THAT(statements.filter(u"UMOWA"_s) + statements.filter(u"RATA"_s), IsEmpty());
    EXPECT_EQ(payment(), u"a22"_s);

    goTo(2);
    statements.clear();
    contracts.Close();
    EXPECT_THAT(statements, IsEmpty());
    EXPECT_TRUE(payments.NoRecords()) << "not those of the person before";
}

TEST_P(Waiting, AFirstRowThatWasSavedUnreadComesBack) {
    contracts.SetOrder(u"Numer"_s);
    goTo(2);
    people.DisableLFormAll({}, {});
    insert(contracts, {{u"Numer"_s, u"B0"_s}});
    people.EnableLFormAll();
    EXPECT_EQ(number(), u"B1"_s);
}

TEST_P(Waiting, ALookOpensNothingAndKeepsWhatARuleHasSet) {
    goTo(2);
    payments.Close();
    EXPECT_EQ(number(), u"B1"_s);
    EXPECT_FALSE(payments.Active());
    EXPECT_EQ(shown(payments, u"Opis"), u"b11,b12"_s);
    if (!payments._CustomMasterDetail)
        return;
    goTo(1);
    payments.Parameters.ParamByName(u"X_I").Value = 4;
    payments.Requery();
    EXPECT_EQ(payment(), u"b21"_s);
}

TEST_P(Waiting, AClosedDetailUnderAnEmptyOneIsOpenedOnce) {
    goTo(3);
    contracts.CatchUp();
    payments.Close();
    goTo(4);
    EXPECT_TRUE(payments.Active());
    statements.clear();
    goTo(3);
    EXPECT_THAT(statements, IsEmpty());
}

TEST_P(Waiting, AReadThatFailsShowsNoRowsOfAnotherMaster) {
    goTo(2);
    ownAnswer = [](const QString &, auto) -> std::vector<ado::Result> { throw DatabaseError(u"down"_s); };
    for (int look = 0; look < 2; ++look)
        EXPECT_EQ(errorOf([&] { payment(); }), u"down"_s);
    ownAnswer = nullptr;
    EXPECT_EQ(payment(), u"b11"_s);
}

TEST_P(Waiting, AHandlerThatWaitsRunsBeforeTheTableThatItSteersIsSeen) {
    departments.Open();
    contracts.HandlersWait = true;
    contracts.Steer(departments);
    contracts.AfterScroll = [&](TDataSet &) {
        departments.Locate(u"X_I"_s, contracts[u"X_IOsoba"].Value());
        sendWindowMessage(people._LFormHandle, 1);
    };
    statements.clear();
    goTo(2);
    EXPECT_THAT(statements, IsEmpty());
    EXPECT_EQ(departments[u"Nazwa"].AsString(), u"Płace"_s);

    goTo(1);
    departments.Last();
    EXPECT_EQ(number() + departments[u"Nazwa"].AsString(), u"A1Płace"_s) << "the later move holds";

    goTo(2);
    ListWindow window(people);
    EXPECT_EQ(number(), u"B1"_s);
    EXPECT_THAT(window.take(), IsEmpty()) << "it came after the move";
    goTo(1);
    EXPECT_THAT(window.take(), testing::Contains(1));
}

TEST_P(Waiting, NoSequenceOfStepsTellsItFromReadingAtOnce) {
    using Chain = std::array<RADOTable *, 3>;
    const Chain lazy = {&people, &contracts, &payments};
    const Chain eager = {&declare(u"Osoba2T"_s, staff::people), &declare(u"Umowa2T"_s, staff::contracts),
                         &declare(u"Rata2T"_s, staff::payments)};
    eager[2]->AfterScroll = [](TDataSet &) {};
    chain(*eager[0], *eager[1], *eager[2]);
    const auto step = [](const Chain &tables, unsigned kind, unsigned level) {
        RADOTable &table = *tables[level];
        switch (kind) {
        case 0:
            return table.First();
        case 1:
            return table.Next();
        case 2:
            return table.Prior();
        case 3:
            return table.Requery();
        case 4:
            return table._Requery(false, true, true);
        case 5:
            return table._Requery(false, true, false);
        case 6:
            table.SetFilter({}, u"X_I>0"_s);
            return table.RestoreFilter();
        default:
            table.DisableLFormAll({}, {});
            tables[std::min(level + 1, 2u)]->Last();
            table.Last();
            return table.EnableLFormAll();
        }
    };
    std::mt19937 random(1);
    std::string trace;
    for (int i = 0; i < 1500; ++i) {
        const unsigned kind = random() % 8, level = std::max(int(random() % 4) - 1, 0), seen = random() % 9;
        trace = trace.substr(trace.size() > 60 ? 3 : 0) + ' ' + char('a' + kind) + char('0' + level);
        step(lazy, kind, level);
        step(eager, kind, level);
        if (seen < 3) {
            ASSERT_EQ(lazy[seen]->GetBookmark(), eager[seen]->GetBookmark()) << seen << " after" << trace;
        }
    }
}
