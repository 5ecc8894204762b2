#pragma once

#include "interface/table_host.h"

// The installation has a table of its own, "OKULARY", with the glasses of each employee. Anna Nowak is the
// current one.
class HostWithGlasses : public HostAtWork {
protected:
    using Values = std::initializer_list<std::pair<const char16_t *, const char16_t *>>;

    void SetUp() override {
        HostAtWork::SetUp();
        const auto *basicData = u"1";
        add(OpenTable(u"TABELE UŻYTKOWNIKA", false),
            {{u"NAME", u"Okulary"}, {u"TABLENAME", u"OKULARY"}, {u"KIND", basicData}});
        ASSERT_TRUE(succeeded(ConnectDaneX(1)));
        employees = OpenTable(u"PRACOWNICY", false);
        hire(u"Nowak");
    }
    void hire(const char16_t *surname) const { add(employees, {{u"Nazwisko", surname}, {u"Imie", u"Anna"}}); }

    static void begin(int table, Values values) {
        ASSERT_TRUE(succeeded(TableInsert(table)));
        for (const auto &[name, value] : values)
            ASSERT_TRUE(succeeded(SetTableFieldAsString(table, name, value)));
    }
    static void add(int table, Values values) {
        begin(table, values);
        ASSERT_TRUE(succeeded(TablePost(table)));
    }

    // She is user 7, and all else is allowed to her.
    void forbidEwaToAddGlasses() const {
        const int groups = OpenTable(u"GRUPY PRAW DOSTĘPU", false);
        add(groups, {{u"NAZWA", u"Kadry"}});
        const int rights = OpenTableEx(u"PRAWA DOSTĘPU", false, u"");
        ASSERT_TRUE(succeeded(TableLocate(rights, u"TABLENAME", variant(u"OKULARY"), false) &&
                              TableEdit(rights) && SetTableFieldAsBoolean(rights, u"F7", false) &&
                              TablePost(rights)));
        onCommon(
            QStringLiteral("INSERT INTO USERS (X_I, Nazwa, Haslo, X_IRights) VALUES (7, 'EWA', 'tajne', %1)")
                .arg(GetTableFieldAsInteger(groups, u"X_I")));
    }

    int employees = 0;
};

// Each pair has a price, a count (usually 1) and what they come to: fields that the host has defined.
class HostWithPricedGlasses : public HostWithGlasses {
protected:
    void SetUp() override {
        HostWithGlasses::SetUp();
        const auto *currency = u"3", *integer = u"1";
        defineField({{u"FIELDNAME", u"Cena"}, {u"FIELDTYPE", currency}});
        defineField({{u"FIELDNAME", u"Ilosc"}, {u"FIELDTYPE", integer}, {u"DEFVAL", u"1"}});
        defineField({{u"FIELDNAME", u"Razem"}, {u"FIELDTYPE", currency}, {u"DEF", u"{Cena}*{Ilosc}"}});
        ASSERT_TRUE(succeeded(ConnectDaneX(1)));
        employees = OpenTable(u"PRACOWNICY", false);
        openGlasses();
    }

    // Definitions count from the next open on.
    void openGlasses() {
        if (glasses)
            TableClose(glasses);
        glasses = OpenTable(u"OKULARY", false);
        ASSERT_TRUE(succeeded(glasses));
    }
    void goToFirm(int firm) {
        ASSERT_TRUE(succeeded(ConnectDaneX(firm)));
        employees = OpenTable(u"PRACOWNICY", false);
        openGlasses();
    }

    static void defineField(Values values) {
        const int fields = OpenTable(u"POLA UŻYTKOWNIKA", false);
        begin(fields, values);
        SetTableFieldAsString(fields, u"TABLENAME", u"OKULARY");
        ASSERT_TRUE(succeeded(TablePost(fields)));
    }
    // False when it is refused.
    static bool changeField(const char16_t *name, Values values) {
        const int fields = OpenTable(u"POLA UŻYTKOWNIKA", false);
        bool stored = TableLocate(fields, u"FIELDNAME", variant(name), false) && TableEdit(fields);
        for (const auto &[column, value] : values)
            stored = stored && SetTableFieldAsString(fields, column, value);
        return stored && TablePost(fields);
    }

    int glasses = 0;
};
