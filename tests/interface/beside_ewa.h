#pragma once

#include "interface/table_host.h"

// Adds a user whose rights the administrator restricts, and who then works in his place.
template <typename Fixture>
class BesideEwa : public Fixture {
protected:
    // EWA's group sees no row of these registers, and changes none. Of the employees it sees those that meet
    // the condition.
    void workWithout(const std::vector<const char16_t *> &registers, bool areHidden = true,
                     const char16_t *employees = u"") {
        using namespace Qt::StringLiterals;
        const int groups = OpenTable(u"GRUPY PRAW DOSTĘPU", false);
        ASSERT_TRUE(succeeded(TableInsert(groups) && SetTableFieldAsString(groups, u"NAZWA", u"Goście") &&
                              TablePost(groups)));
        const int group = GetTableFieldAsInteger(groups, u"X_I");
        const int rights = OpenTableEx(u"PRAWA DOSTĘPU", false, u"");
        for (const char16_t *name : registers) {
            ASSERT_TRUE(
                succeeded(TableLocate(rights, u"TABLENAME", variant(name), false) && TableEdit(rights)));
            for (const char16_t *right : {u"F6", u"F7", u"F8"})
                SetTableFieldAsBoolean(rights, right, false);
            ASSERT_TRUE(
                succeeded(SetTableFieldAsInteger(rights, u"F", areHidden ? 2 : 0) && TablePost(rights)));
        }
        ASSERT_TRUE(succeeded(!*employees ||
                              (TableLocate(rights, u"TABLENAME", variant(u"PRACOWNICY"), false) &&
                               TableEdit(rights) && SetTableFieldAsInteger(rights, u"F", 1) &&
                               SetTableFieldAsString(rights, u"FILTR", employees) && TablePost(rights))));
        this->onCommon(
            u"INSERT INTO USERS (X_I, Nazwa, Haslo, X_IRights) VALUES (7, 'EWA', 'tajne', %1)"_s.arg(group));
        ApiFinalize();
        ASSERT_TRUE(succeeded(this->connect() && LoginUser(u"EWA", u"tajne") && ConnectDaneX(1)));
    }
    void workAgainWithout(const std::vector<const char16_t *> &registers) {
        ASSERT_TRUE(succeeded(this->logInAsAdministrator()));
        this->onCommon(QStringLiteral("DELETE FROM USERS WHERE X_I=7"));
        workWithout(registers);
    }
};
