/*
 * Stores the values of a position's components and system fields by slot and reads them back,
 * comparing what the functions return with the rows in the two tables. Setting a value writes its
 * row or removes it when nothing is left to keep, and reads may be answered from memory, so
 * writes, direct queries and rollbacks must make them forget. The tests share one position number
 * and go through the small readers of the fixture.
 */
#include "payroll/positions/position_values.h"

#include "payroll/pay_list_module.h"
#include "personnel/staff.h"
#include "support/zloty.h"

using namespace Qt::StringLiterals;

namespace {

class PositionValues : public Staff {
protected:
    static constexpr int position = 7;

    static pozlistWartoscSkl component(int slot, int of = position) {
        pozlistWartoscSkl value;
        pzlstGetSkl(of, slot, value);
        return value;
    }
    static pozlistWartoscSys field(int slot) {
        pozlistWartoscSys value;
        pzlstGetSys(position, slot, value);
        return value;
    }
    static QString storedSlots(QStringView table) {
        return stored(u"SELECT X_IP FROM %1 ORDER BY X_IP"_s.arg(table)).join(u' ');
    }
};

} // namespace

TEST_F(PositionValues, AreKeptBySlotWhileTheyAreNotZero) {
    const pozlistWartoscSkl pay = {
        .I = 31, .nom = zl(5000), .ww = zl(4500.55), .wz = zl(10), .korekta = 2, .wsp = 0.9001};
    // Component 31 stands in two slots, for the search by component below; slot 4 of the fields
    // has only its number and gets no row.
    storePositionValues(position, {{3, pay}, {5, {.I = 31, .ww = zl(1)}}, {6, {.I = 32, .wsp = 1}}},
                        {{1, {.I = 80, .ww = zl(4500)}}, {2, {.I = 81, .korekta = 1}}, {4, {.I = 82}}});
    EXPECT_EQ(component(3), pay);
    EXPECT_EQ(component(4), pozlistWartoscSkl()) << "no row";
    EXPECT_EQ(component(3, position + 1), pozlistWartoscSkl()) << "another position";
    EXPECT_EQ(component(3), pay);
    EXPECT_EQ(storedSlots(u"POZLSKL"), u"3 5"_s) << "a coefficient alone has no row";
    EXPECT_EQ(storedSlots(u"POZLSYS"), u"1 2"_s);

    // Slots 3 and 5 both hold component 31, and the lower slot must be found although its row was
    // written last.
    pzlstSetSkl(position, 3, pay); // its row is the newest now
    pozlistWartoscSkl first;
    pzlstGetSklI(position, 31, first);
    EXPECT_EQ(first, pay);
    pozlistWartoscSys fixed;
    pzlstGetSysI(position, 81, fixed);
    EXPECT_EQ(fixed.korekta, 1);

    // Only the component's number is left, so the row goes; a single 0.01 is enough to keep one.
    pzlstSetSkl(position, 3, {.I = 31});
    pzlstSetSys(position, 1, {.I = 80, .ww = zl(0.01)});
    EXPECT_EQ(component(3), pozlistWartoscSkl());
    EXPECT_EQ(field(1).ww, zl(0.01));
    EXPECT_EQ(storedSlots(u"POZLSKL"), u"5"_s);
}

// Unlike the plain way of storing, a coefficient alone keeps its row here.
TEST_F(PositionValues, TheServersProcedureKeepsACoefficientToo) {
    MainVar::UseStoredProc = true;
    const Finally back([] { MainVar::UseStoredProc = false; });
    const pozlistWartoscSkl half = {.I = 31, .wsp = 0.5};
    pzlstSetSkl(position, 3, half);
    pzlstSetSys(position, 100, {.I = 80, .ww = zl(-12.34), .korekta = 1});
    EXPECT_EQ(component(3), half);
    EXPECT_EQ(field(100).ww, zl(-12.34));
    pzlstSetSkl(position, 3, {.I = 31});
    EXPECT_EQ(storedSlots(u"POZLSKL"), QString());
}

TEST_F(PositionValues, WhatWasReadIsForgottenWithTheRows) {
    pzlstSetSkl(position, 3, {.I = 31, .ww = zl(5)});
    EXPECT_EQ(component(3).ww, zl(5));
    // The query changes the row behind the value just read, so the next read must go to the table.
    ExecQuery(u"UPDATE POZLSKL SET WW=6"_s, false, 60);
    EXPECT_EQ(component(3).ww, zl(6));
    // Inside the transaction the new 7 is seen; the exception rolls it back, and the value read
    // there must go with it.
    EXPECT_ANY_THROW(inTransaction(false, [] {
        pzlstSetSkl(position, 3, {.I = 31, .ww = zl(7)});
        EXPECT_EQ(component(3).ww, zl(7));
        throw Exception(u"taken back"_s);
    }));
    EXPECT_EQ(component(3).ww, zl(6));

    RApi::ConnectDaneX(1);
    EXPECT_EQ(component(3).ww, zl(6));
}

TEST_F(PositionValues, APositionWithoutAKeyHasNone) {
    pzlstSetSkl(position, 3, {.I = 31, .ww = zl(5)});
    EXPECT_EQ(component(3, 0), pozlistWartoscSkl());
    // Storing under key 0 leaves the same slot of the real position untouched.
    pzlstSetSkl(0, 3, {});
    EXPECT_EQ(component(3).ww, zl(5));
}
