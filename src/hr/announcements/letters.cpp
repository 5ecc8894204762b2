#include "hr/announcements/letters.h"

#include "foundation/main_var.h"
#include "payroll/definition_tables.h"
#include "personnel/employees/full_names.h"
#include "personnel/personnel_module.h"

using namespace Qt::StringLiterals;

void bindLetters(RADOTable &letters, RADOTable &addressees) {
    letters.AfterOpen = [&addressees](TDataSet &) { addressees.Reopen(); };
    letters.BeforePost = [](TDataSet &letter) {
        TField &title = letter[u"Tytul"];
        if (const QString trimmed = title.AsString().trimmed(); trimmed != title.AsString())
            title.SetAsString(trimmed);
    };
    letters.BeforeDelete = [&addressees](TDataSet &) { deleteRowsOfMaster(addressees); };
}

std::function<void()> namesOfAddressees(RADOTable &addressees) {
    return [&addressees, plain = addressees[u"NazwiskoImie"].Origin] {
        const QString coded =
            u"select top 1 %1 from PRACOWNK with (nolock) where PRACOWNK.[X_I]=%2.[X_I_PRAC]"_s;
        addressees[u"NazwiskoImie"].Origin =
            MainVar::mainFieldEncryption ? coded.arg(decodedFullName(*PDM->PracownikT), addressees.TableName)
                                         : plain;
    };
}
