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
    const FormulaNames::List &names;
    Qt::CaseSensitivity sensitivity;
    QStringView enders;

    bool endsAt(QStringView text, qsizetype place) const {
        return place < text.size() && enders.contains(text[place]);
    }
};

struct Replacement {
    qsizetype length;
    QString text;
};

// The reference that begins where this text ends.
std::optional<Reference> referenceAfter(QStringView text, const FormulaNames &names) {
    const auto opens = [&](std::span<const QStringView> functions) {
        return text.endsWith(u'(') && std::ranges::any_of(functions, [&](QStringView name) {
                   return text.chopped(1).endsWith(name);
               });
    };
    if (text.endsWith(u'['))
        return Reference{names.components, Qt::CaseSensitive, u"]"};
    if (opens(componentFunctions))
        return Reference{names.components, Qt::CaseSensitive, u",)]"};
    if (opens(fieldFunctions))
        return Reference{names.fields, Qt::CaseInsensitive, u",)"};
    return std::nullopt;
}

std::optional<Replacement> nameOfNumber(QStringView rest, const Reference &reference) {
    const qsizetype digits =
        std::ranges::find_if_not(rest, [](QChar c) { return c.isDigit(); }) - rest.begin();
    const auto found =
        std::ranges::find(reference.names, rest.first(digits).toInt(), &std::pair<int, QString>::first);
    if (digits == 0 || !reference.endsAt(rest, digits) || found == reference.names.end())
        return std::nullopt;
    return Replacement{digits, found->second};
}

// The longest that fits: names may hold brackets themselves.
std::optional<Replacement> numberOfName(QStringView rest, const Reference &reference) {
    std::optional<Replacement> best;
    for (const auto &[number, name] : reference.names)
        if (rest.startsWith(name, reference.sensitivity) && reference.endsAt(rest, name.size()) &&
            name.size() > (best ? best->length : 0))
            best = {name.size(), QString::number(number)};
    return best;
}

QString withReferencesReplaced(QStringView formula, const FormulaNames &names,
                               std::optional<Replacement> (*replacementAt)(QStringView, const Reference &)) {
    QString result;
    for (qsizetype done = 0; done < formula.size();) {
        result += formula[done++];
        const std::optional<Reference> reference = referenceAfter(formula.first(done), names);
        if (const auto replacement =
                reference ? replacementAt(formula.sliced(done), *reference) : std::nullopt) {
            result += replacement->text;
            done += replacement->length;
        }
    }
    return result;
}

} // namespace

QString formulaWithNames(QStringView stored, const FormulaNames &names) {
    return withReferencesReplaced(stored, names, nameOfNumber);
}

QString formulaWithNumbers(QStringView shown, const FormulaNames &names) {
    return withReferencesReplaced(shown, names, numberOfName);
}
