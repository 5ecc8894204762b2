/*
 * Each method puts one part of a person's name or position into Text. The firm's User_PIT decides
 * whether the signatory is a user from USERS or somebody named by the branch or the firm; the
 * representative comes from the latter two only. Both share namedByBranchOrFirm, and Text keeps
 * the caller's value when the mode is unknown or the user has no row.
 */
#include "hr/registers/form_signatories.h"

#include "foundation/main_var.h"
#include "main/firms/current_firm.h"
#include "personnel/personnel_module.h"
#include "tables/row_by_key.h"

using namespace Qt::StringLiterals;
using namespace MainVar;

namespace {

// Columns with the given name, the surname and the position of a person, in the order of the modes.
struct Person {
    QStringView columns[3];
};
constexpr Person user = {{u"Imie", u"Nazwisko", u"Stanowisko"}};
constexpr Person signatory = {{u"Imie_os_PIT", u"Nazwisko_os_PIT", u"Stanowisko_os_PIT"}};
constexpr Person representative = {{u"Imie_os_reprez", u"Nazwisko_os_reprez", u"Stanowisko_os_reprez"}};

// The mode serves as an index into the columns and the values read, so it has to be checked before
// either is touched.
bool isMode(int mode) { return mode >= 0 && mode < int(std::size(user.columns)); }

// Nothing when there is no such row.
std::optional<std::array<QString, 3>> readPerson(const Person &person, const QString &table, int key,
                                                 bool common) {
    const auto row = rowByKey(WhichDatabase(common),
                              u"SELECT [%1],[%2],[%3] FROM %4"_s.arg(person.columns[0], person.columns[1],
                                                                     person.columns[2], table),
                              key);
    if (row->IsEmpty())
        return std::nullopt;
    return std::array{row->Fields()[0]->AsString(), row->Fields()[1]->AsString(),
                      row->Fields()[2]->AsString()};
}

// A branch that doesn't name both given name and surname leaves it to the firm.
QString namedByBranchOrFirm(const Person &person, int mode, bool forMany) {
    if (!forMany && mainExDzial) {
        const auto named = readPerson(person, u"DZIAL"_s, PDM->ZatrT[u"X_IOddzial"].AsInteger(), false);
        // The position isn't tested: a branch with both names but no position gives an empty
        // position for mode 2, so the parts of two people never mix.
        if (named && !(*named)[0].isEmpty() && !(*named)[1].isEmpty())
            return (*named)[size_t(mode)];
    }
    return (forMany ? chosenFirmValue : currentFirmValue)(person.columns[mode]).toString();
}

} // namespace

void FormSignatories::ImieNazwiskoPIT(int Mode, bool zbiorowy, QString &Text) {
    if (!isMode(Mode))
        return;
    // With User_PIT set, an X_IUserPIT below 1 means the user who is logged in. If that user isn't
    // found, neither the branch nor the firm is asked.
    if (!currentFirmValue(u"User_PIT").toBool())
        Text = namedByBranchOrFirm(signatory, Mode, zbiorowy);
    else if (const auto signing =
                 readPerson(user, u"USERS"_s, X_IUserPIT >= 1 ? X_IUserPIT : mainUserIde, true))
        Text = (*signing)[size_t(Mode)];
}

void FormSignatories::ImieNazwiskoPITOsobaReprezentujaca(int Mode, bool zbiorowy, QString &Text) {
    if (isMode(Mode))
        Text = namedByBranchOrFirm(representative, Mode, zbiorowy);
}
