#pragma once

#include "interface/table_host.h"

// A host that has defined the table "OKULARY", of each employee's glasses, with a price, a count (usually 1)
// and what they come to. Nowak and Lis are employed.
class HostWithDefinitions : public HostAtWork {
protected:
    using Values = std::initializer_list<std::pair<const char16_t *, const char16_t *>>;
    enum { currency = 3, integer = 1 }; // types of fields, as they are stored

    void SetUp() override {
        HostAtWork::SetUp();
        onCompany(QStringLiteral(
            "INSERT INTO PRACOWNK (Nazwisko, Imie) VALUES ('Nowak', 'Anna'), ('Lis', 'Piotr')"));
        add(OpenTable(u"TABELE UŻYTKOWNIKA", false),
            {{u"NAME", u"Okulary"}, {u"TABLENAME", u"OKULARY"}, {u"KIND", u"1"}});
        defineField(currency, {{u"FIELDNAME", u"Cena"}});
        defineField(integer, {{u"FIELDNAME", u"Ilosc"}, {u"DEFVAL", u"1"}});
        defineField(currency, {{u"FIELDNAME", u"Razem"}, {u"DEF", u"{Cena}*{Ilosc}"}});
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

    static void begin(int table, Values values) {
        ASSERT_TRUE(succeeded(TableInsert(table)));
        for (const auto &[name, value] : values)
            ASSERT_TRUE(succeeded(SetTableFieldAsString(table, name, value)));
    }
    static void add(int table, Values values) {
        begin(table, values);
        ASSERT_TRUE(succeeded(TablePost(table)));
    }
    static void defineField(int type, Values values) {
        const int fields = OpenTable(u"POLA UŻYTKOWNIKA", false);
        begin(fields, values);
        SetTableFieldAsString(fields, u"TABLENAME", u"OKULARY");
        SetTableFieldAsInteger(fields, u"FIELDTYPE", type);
        ASSERT_TRUE(succeeded(TablePost(fields)));
    }

    void goTo(const char16_t *surname) const {
        ASSERT_TRUE(succeeded(TableLocate(employees, u"Nazwisko", variant(surname), false)));
    }

    int employees = 0, glasses = 0;
};
