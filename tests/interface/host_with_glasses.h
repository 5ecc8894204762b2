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
