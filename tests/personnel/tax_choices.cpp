#include "personnel/employees/tax_choices.h"
#include "main/field_history/former_choices.h"
#include "payroll/system_fields/pay_routines.h"
#include "personnel/employees/tax_columns.h"
#include "personnel/under_contract.h"
#include "support/project_sources.h"
#include "tables/description/table_data.h"

#include <QRegularExpression>
#include <QScopedValueRollback>

using namespace Qt::StringLiterals;

namespace {

bool isChoice(const QString &column) {
    return std::ranges::any_of(taxChoices(), [&](const TaxChoice &choice) {
        return column == choice.name || column == choice.nameInEmployment;
    });
}

} // namespace

TEST(TaxChoices, HoldEachColumnThatTaxRulesRead) {
    static const QRegularExpression reading(
        uR"re((?:isChosen\(|(?:taxSettings\(\)|\bsettings|POdliczT)\[)\s*u"(\w+)")re"_s);
    int found = 0;
    for (const QStringView folder : {u"src/payroll/", u"src/benefits/sickness/"})
        for (const ProjectSource &source : projectSources(folder))
            for (const auto &match : reading.globalMatch(source.text)) {
                const QString column = match.captured(1);
                const bool isSettlement = column.startsWith(u"P40");
                EXPECT_TRUE(isSettlement || isChoice(column))
                    << source.path.toStdString() << ":"
                    << lineOf(source.text, match.capturedStart()).toStdString() << column.toStdString()
                    << " is no row of tax_columns.cpp";
                ++found;
            }
    EXPECT_GT(found, 20);
    for (const TaxChoice &choice : taxChoices())
        for (const QStringView table : {ofAllEmployments, ofEachEmployment, ofPayingFirm}) {
            const QStringView column = choice.columnIn(table);
            EXPECT_TRUE(column.isEmpty() || std::ranges::count(tables::columnsOf(*tables::findTable(table)),
                                                               column, &tables::Field::name))
                << table.toString().toStdString() << "." << column.toString().toStdString();
        }
}

class KeptTaxChoices : public UnderContract {
protected:
    static constexpr TDateTime paid = 45930; // 30 September 2025

    static int positionWith(const QStringList &choices) {
        ExecQuery(u"INSERT INTO NPOZLIST (X_WyboryPodat) VALUES (:Choices)"_s,
                  {{u"Choices"_s, choices.join(u';')}}, false, 60);
        return stored(u"SELECT MAX(X_I) FROM NPOZLIST"_s).front().toInt();
    }
    static std::vector<bool> chosenFor(int corrected) {
        const QScopedValueRollback correcting(formerChoices::held, {});
        goByTaxChoicesOf(corrected);
        return {isChosen(u"PITZero_153", paid), isChosen(u"PodPorZ", paid), isChosen(u"RyczaltWgProgu", paid)};
    }
};

TEST_F(KeptTaxChoices, HoldForCorrectionsWhateverIsChosenSince) {
    using Chosen = std::vector<bool>;
    change(*PDM->POdliczT, {{u"GLOBAL", true}, {u"PITZero_153", true}, {u"RyczaltWgProgu", true}});
    noteTaxChoices(paid);
    const QStringList choices = notedTaxChoices().split(u';');
    change(*PDM->POdliczT, {{u"PITZero_153", false}, {u"RyczaltWgProgu", false}});
    EXPECT_EQ(chosenFor(positionWith(choices)), (Chosen{true, false, true}));

    // As earlier versions have stored them, who didn't know the last one
    QStringList earlier(26, u"Nie"_s);
    earlier[0] = earlier[11] = u"Tak"_s; // GLOBAL, PodPorZ
    EXPECT_EQ(chosenFor(positionWith(earlier)), (Chosen{false, true, false}));
}
