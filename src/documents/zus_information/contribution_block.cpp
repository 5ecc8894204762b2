// The block of the contributions due for a month, which the forms show for up to three titles of insurance.

#include "documents/zus_information/form_blocks.h"
#include "documents/zus_information/form_grid.h"

using namespace Qt::StringLiterals;

namespace {

// Texts of the block's cells: tags, or the amount that a section never has.
struct ContributionTexts {
    QString title;
    QString payer = u"płatnika / budżet państwa"_s;
    // The base, what the insured pays and what the payer does.
    struct Insurance {
        QString base = nothing, insured = nothing, payer = nothing;
    };
    Insurance pension, disability, sickness, accident, health; // disability shares the base of pension
    QString exceeding = u" "_s, total = nothing;
    QString pensionProgramme = nothing, capitalPlan = nothing;

    static inline const QString nothing = u"0,00"_s;
};

ContributionTexts textsOf(InsuranceSection section, const QString &suffix) {
    const auto tag = [&](QStringView name) { return u"#%1%2#"_s.arg(name, suffix); };
    ContributionTexts texts;
    switch (section) {
    case InsuranceSection::main:
        texts.title = tag(u"TytulUbezpieczenia_rozkodowany");
        texts.payer = u"płatnika"_s;
        texts.pension = {tag(u"pwER"), tag(u"ksEU"), tag(u"ksEP")};
        texts.disability = {{}, tag(u"ksRU"), tag(u"ksRP")};
        texts.sickness = {.base = tag(u"pwC"), .insured = tag(u"ksC")};
        texts.accident = {.base = tag(u"pwW"), .payer = tag(u"ksW")};
        texts.health = {.base = tag(u"pwZ"), .insured = tag(u"ksZ")};
        texts.exceeding = tag(u"Przekr_ER");
        texts.total = tag(u"Suma");
        texts.pensionProgramme = tag(suffix.isEmpty() ? u"filar3" : u"filar3_");
        texts.capitalPlan = tag(suffix.isEmpty() ? u"PPKZakl" : u"ppkzakl_");
        break;
    case InsuranceSection::maternity:
        texts.title = tag(u"TytulUbezpieczeniaM_rozkodowany");
        texts.pension = {.base = tag(u"pwERM"), .payer = tag(u"ksEPM")};
        texts.disability = {.payer = tag(u"ksRPM")};
        texts.total = tag(u"SumaM");
        break;
    case InsuranceSection::childcare:
        texts.title = tag(u"TytulUbezpieczeniaW_rozkodowany");
        texts.pension = {.base = tag(u"pwERW"), .payer = tag(u"ksEPW")};
        texts.disability = {.payer = tag(u"ksRPW")};
        texts.health = {.base = tag(u"pwZW"), .payer = tag(u"ksZW")};
        texts.total = tag(u"SumaW");
        break;
    }
    return texts;
}

// --- The table of insurances. Its background shows between the white cells as lines.

QString whiteCell(const QString &content, QStringView attributes = {}) {
    return u"<td %1 %2>%3</td>"_s.arg(white, attributes, content);
}
QString amountCell(const QString &text, QStringView attributes = {}) {
    return whiteCell(boldText(text), u"align=center "_s + attributes.toString());
}

QString insuranceTable(const ContributionTexts &texts) {
    static constexpr QStringView wide = u"colspan=2", wideHead = u"width=20%";
    const QString gap = whiteCell({}, u"width=2% rowspan=6"), none = whiteCell({}),
                  noneOfThree = none.repeated(3);
    const auto head = [](QStringView text, QStringView width) {
        return whiteCell(formLabel(text), u"align=center "_s + width.toString());
    };
    const QString rows[] = {
        head(u"Ubezpieczenie", u"width=14%") + head(u"Emerytalne", u"width=10%") +
            head(u"Rentowe", u"width=10%") + gap + head(u"Chorobowe", wideHead) + gap +
            head(u"Wypadkowe", wideHead) + gap + head(u"Zdrowotne", wideHead),
        whiteCell(formLabel(u"Podstawa wymiaru składki")) + amountCell(texts.pension.base, wide) +
            amountCell(texts.sickness.base) + amountCell(texts.accident.base) + amountCell(texts.health.base),
        whiteCell(formLabel(u"Kwota składki finansowana przez"), u"rowspan=4") +
            head(u"ubezpieczonego", wide) + noneOfThree,
        amountCell(texts.pension.insured) + amountCell(texts.disability.insured) +
            amountCell(texts.sickness.insured) + amountCell(texts.accident.insured) +
            amountCell(texts.health.insured),
        head(texts.payer, wide) + noneOfThree,
        amountCell(texts.pension.payer) + amountCell(texts.disability.payer) +
            amountCell(texts.sickness.payer) + amountCell(texts.accident.payer) +
            amountCell(texts.health.payer),
    };
    QString table = u"<table width=100% %1 cellspacing=1 cellpadding=2>\n"_s.arg(black);
    for (const QString &row : rows)
        table += u"<tr>%1</tr>\n"_s.arg(row);
    return table + u"</table>\n<br>\n"_s;
}

} // namespace

QString RMUAZestawienieSkladek(InsuranceSection section, const QString &suffix) {
    const ContributionTexts texts = textsOf(section, suffix);
    const auto line = [](const QString &content) {
        return u"<table width=100% %1 cellspacing=1 cellpadding=2><tr><td>%2</td></tr></table>\n"_s.arg(
            white, content);
    };
    return line(formLabel(u"Tytuł ubezpieczenia")) + RMUAPole(texts.title, {}, {}, false) + u'\n' +
           RMUAOdstep(4) + RMUAOdstep(4) +
           line(
               u"<b>Zestawienie należnych składek na ubezpieczenie społeczne i ubezpieczenie zdrowotne</b>"_s) +
           insuranceTable(texts) +
           formTable(
               white,
               {{{10,
                  formLabel(u"Informacja o przekroczeniu rocznej podstawy wymiaru składek na ubezpieczenia "
                            "emerytalne i rentowe")},
                 {3, RMUAPole(texts.exceeding)},
                 {1},
                 {4, formLabel(u"Łączna kwota składek")},
                 {2, RMUAPole(texts.total, u"C", u"C")}},
                {{10,
                  formLabel(u"Kwota obniżenia podstawy wymiaru składek na ubezpieczenia społeczne z tytułu "
                            "opłacania składki w ramach pracowniczego programu emerytalnego")},
                 {3, RMUAPole(texts.pensionProgramme, u"C", u"C")},
                 {7}},
                {{10,
                  formLabel(
                      u"Kwota wpłaty w ramach pracowniczego planu kapitałowego finansowana przez płatnika "
                      "składek")},
                 {3, RMUAPole(texts.capitalPlan, u"C", u"C")},
                 {7}}});
}
