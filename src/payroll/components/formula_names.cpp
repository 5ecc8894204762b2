/*
 * Swaps the references in a formula between numbers and names. Both directions share one pass,
 * withReferencesReplaced, which copies the text and after each character asks referenceAfter
 * whether a reference begins there; nameOfNumber or numberOfName then says what to put in its
 * place, or nothing to leave it alone.
 */
#include "payroll/components/formula_names.h"

#include <algorithm>
#include <optional>
#include <span>

namespace {

// Functions whose first argument is a reference. They are known by how they end: "sys" stands for wsys too.
constexpr QStringView componentFunctions[] = {
    u"wnsklp", u"dnsklp", u"wnskl", u"knskl", u"dnskl", u"wsklp", u"dsklp", u"angz", u"angw",
    u"nngz",   u"nngw",   u"danl",  u"skok",  u"wskl",  u"kskl",  u"dskl",  u"wskz", u"kskz",
    u"dskz",   u"sklk",   u"sklw",  u"nom",   u"wsp",   u"wz",    u"ww"};
constexpr QStringView fieldFunctions[] = {u"sys", u"wsysp", u"dsysp", u"sysk", u"sysw"};

struct Reference {
    bool isToComponent;
    QStringView enders;

    // The end of the text does not end a reference: in an unfinished "wskl(12" the number stays.
    bool endsAt(QStringView text, qsizetype place) const {
        return place < text.size() && enders.contains(text[place]);
    }
};

struct Replacement {
    // How much of the source is replaced, not the length of the new text.
    qsizetype length;
    QString text;
};

// The reference that begins where this text ends.
std::optional<Reference> referenceAfter(QStringView text) {
    const auto opens = [&](std::span<const QStringView> functions) {
        return text.endsWith(u'(') && std::ranges::any_of(functions, [&](QStringView name) {
                   return text.chopped(1).endsWith(name);
               });
    };
    if (text.endsWith(u'['))
        return Reference{true, u"]"};
    // Tried before the field functions, so a name that fitted both lists would refer to a
    // component.
    if (opens(componentFunctions))
        return Reference{true, u",)]"};
    if (opens(fieldFunctions))
        return Reference{false, u",)"};
    return std::nullopt;
}

std::optional<Replacement> nameOfNumber(QStringView rest, const Reference &reference,
                                        const FormulaNumbers &numbers) {
    const qsizetype digits =
        std::ranges::find_if_not(rest, [](QChar c) { return c.isDigit(); }) - rest.begin();
    // The digits must fill the whole reference: "[12]" is replaced, "[12+1]" is not.
    if (digits == 0 || !reference.endsAt(rest, digits))
        return std::nullopt;
    const auto &nameOf = reference.isToComponent ? numbers.nameOfComponent : numbers.nameOfField;
    const QString name = nameOf(rest.first(digits).toInt());
    return name.isEmpty() ? std::nullopt : std::optional(Replacement{digits, name});
}

// The longest that fits: names may hold brackets themselves.
std::optional<Replacement> numberOfName(QStringView rest, const Reference &reference,
                                        const FormulaNames &names) {
    const auto sensitivity = reference.isToComponent ? Qt::CaseSensitive : Qt::CaseInsensitive;
    // With components "Premia" and "Premia, nocna", both fit "Premia, nocna,3)", as a comma
    // follows each; the longer, of 13 characters, wins over that of 6. Of equal names the first is
    // kept, and an empty name is never taken.
    std::optional<Replacement> best;
    for (const auto &[number, name] : reference.isToComponent ? names.components : names.fields)
        if (rest.startsWith(name, sensitivity) && reference.endsAt(rest, name.size()) &&
            name.size() > (best ? best->length : 0))
            best = {name.size(), QString::number(number)};
    return best;
}

template <typename ReplacementAt>
QString withReferencesReplaced(QStringView formula, ReplacementAt replacementAt) {
    QString result;
    for (qsizetype done = 0; done < formula.size();) {
        result += formula[done++];
        // Looks at the source, not the result, and a replaced reference is skipped whole, so
        // brackets within a name open nothing. In "wskl(12,3)" the reference begins after 5
        // characters; 2 are skipped and copying goes on from the comma.
        const std::optional<Reference> reference = referenceAfter(formula.first(done));
        if (const auto replacement =
                reference ? replacementAt(formula.sliced(done), *reference) : std::nullopt) {
            result += replacement->text;
            done += replacement->length;
        }
    }
    return result;
}

} // namespace

QString formulaWithNames(QStringView stored, const FormulaNumbers &numbers) {
    return withReferencesReplaced(stored, [&](QStringView rest, const Reference &reference) {
        return nameOfNumber(rest, reference, numbers);
    });
}

QString formulaWithNumbers(QStringView shown, const FormulaNames &names) {
    return withReferencesReplaced(shown, [&](QStringView rest, const Reference &reference) {
        return numberOfName(rest, reference, names);
    });
}
