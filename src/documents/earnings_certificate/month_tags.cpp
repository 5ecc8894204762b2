/*
 * Fills the tags of the certificate's loop over months. It first gathers the tags that occur in
 * any month, together with the fixed ones, and then pads each month to that set, so that the
 * values of a tag stay in step with the passes. Too many months raise an exception before any tag
 * is touched.
 */
#include "documents/earnings_certificate/month_tags.h"

#include "documents/catalogue/built_in_document.h"
#include "documents/documents_module.h"
#include "documents/engine/tag_modifiers.h"
#include "documents/values/template_use.h"

using namespace Qt::StringLiterals;

namespace {

// The standard templates compute with them, so each month has them.
constexpr QStringView alwaysColumns[] = {
    u"SYS_Wynagrodzenie brutto", u"SYS_Podatek dochodowy",   u"SYS_Składka ZUS prac.",
    u"SYS_Składka zdrow.",       u"SYS_PPK zakł.podstawowy", u"SYS_PPK zakł.dodatkowy",
    u"SYS_PPK prac.podstawowy",  u"SYS_PPK prac.dodatkowy",
};

// The tag's plain value is set on the first pass alone, recognised by its list of values being
// empty. That test has to come before the value is added to the list.
void addPass(const QString &tag, const QString &value) {
    if (const TTag *declared = RmlDM->CommonTags.find(tag); declared && declared->AValue.empty())
        RmlDM->SetCommonTagValue(tag, value);
    RmlDM->SetCommonTagAValue(tag, value);
}

} // namespace

bool showsMonths(const BuiltInDocument &document) {
    return GetUsedCategories(document.Lines, document.CommonTagsCollection)[ctZasw];
}

void setMonthTags(std::vector<EarningsMonth> months) {
    static constexpr size_t mostMonths = 36;
    if (months.size() > mostMonths)
        throw Exception(u"Przekroczony zakres %1 miesięcy"_s.arg(mostMonths));
    std::map<QString, Money> columns;
    for (const QStringView column : alwaysColumns)
        columns[commonTagName(ctZasw, column.toString())] = {};
    // Just the names matter here; the amounts are zeros for padding.
    for (const EarningsMonth &month : months)
        for (const auto &[tag, amount] : month.amounts)
            columns[tag] = {};
    for (EarningsMonth &month : months) {
        addPass(u"#ZSW_Miesiąc#"_s, QString::number(month.month));
        addPass(u"#ZSW_Rok#"_s, QString::number(month.year));
        // Inserting into a map leaves existing keys alone, so real amounts survive. Without the
        // padding, a bonus paid in January and March would have two values for three passes.
        month.amounts.insert(columns.begin(), columns.end()); // 0 for what it lacks
        for (const auto &[tag, amount] : month.amounts)
            addPass(tag, currencyText(amount));
    }
}
