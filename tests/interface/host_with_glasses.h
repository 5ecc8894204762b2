#pragma once

#include "interface/table_host.h"

// The installation has a table of its own, "OKULARY", with the glasses of each employee. Anna Nowak is the
// current one.
class HostWithGlasses : public HostAtWork {
protected:
    void SetUp() override {
        HostAtWork::SetUp();
        const int definitions = OpenTable(u"TABELE UŻYTKOWNIKA", false);
        ASSERT_TRUE(succeeded(TableInsert(definitions) &&
                              SetTableFieldAsString(definitions, u"NAME", u"Okulary") &&
                              SetTableFieldAsString(definitions, u"TABLENAME", u"OKULARY") &&
                              SetTableFieldAsInteger(definitions, u"KIND", 1) && TablePost(definitions)));
        ASSERT_TRUE(succeeded(ConnectDaneX(1)));
        employees = OpenTable(u"PRACOWNICY", false);
        hire(u"Nowak");
    }
    void hire(const char16_t *surname) const {
        ASSERT_TRUE(succeeded(TableInsert(employees) &&
                              SetTableFieldAsString(employees, u"Nazwisko", surname) &&
                              SetTableFieldAsString(employees, u"Imie", u"Anna") && TablePost(employees)));
    }

    int employees = 0;
};

// Each pair has a price, a count (usually 1) and what they come to: fields that the host has defined.
class HostWithPricedGlasses : public HostWithGlasses {
protected:
    using Values = std::initializer_list<std::pair<const char16_t *, const char16_t *>>;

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

    static void begin(int table, Values values) {
        ASSERT_TRUE(succeeded(TableInsert(table)));
        for (const auto &[name, value] : values)
            ASSERT_TRUE(succeeded(SetTableFieldAsString(table, name, value)));
    }
    static void add(int table, Values values) {
        begin(table, values);
        ASSERT_TRUE(succeeded(TablePost(table)));
    }

    int glasses = 0;

private:
    static void defineField(Values values) {
        const int fields = OpenTable(u"POLA UŻYTKOWNIKA", false);
        begin(fields, values);
        SetTableFieldAsString(fields, u"TABLENAME", u"OKULARY");
        ASSERT_TRUE(succeeded(TablePost(fields)));
    }
};
