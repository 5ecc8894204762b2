#include "documents/engine/template_config.h"

#include "foundation/lib_files.h"
#include "foundation/my_lib_text.h"
#include "platform/system/exception.h"

#include <algorithm>
#include <variant>

using namespace Qt::StringLiterals;

namespace {

const QString opening =
    u"<!-- Konfiguracja wydruku (UWAGA: w razie modyfikacji zachować tą samą składnię i liczbę linii)"_s;
const QString closing = u"-->"_s;

// How a setting is written behind its key.
using Setting =
    std::variant<std::monostate, quint32 TRMLCfg::*, qint32 TRMLCfg::*, bool TRMLCfg::*, QString TRMLCfg::*>;

struct Line {
    QStringView key;
    Setting setting;
};

// From the second line of the template on. The name and the windows belong to the document.
const Line lines[] = {
    {u"nazwa dokumentu", {}},
    {u"opis", &TRMLCfg::opis},
    {u"lewy_margines", &TRMLCfg::lewy_marg},
    {u"prawy_margines", &TRMLCfg::prawy_marg},
    {u"górny_margines", &TRMLCfg::gorny_marg},
    {u"dolny_margines", &TRMLCfg::dolny_marg},
    {u"orientacja", &TRMLCfg::orientacja},
    {u"styl czcionki", &TRMLCfg::font_styl},
    {u"rozmiar czcionki", &TRMLCfg::font_size},
    {u"jasny", &TRMLCfg::bklightcell},
    {u"normalny", &TRMLCfg::bknormalcell},
    {u"ciemny", &TRMLCfg::bkdarkcell},
    {u"linia", &TRMLCfg::bktable},
    {u"bez szarości", &TRMLCfg::nogreys},
    {u"w jakich oknach", {}},
    {u"menu drukowania", &TRMLCfg::menuprint},
    {u"nagłówek/stopka", &TRMLCfg::headerfooter},
    {u"inne", &TRMLCfg::other},
    {u"liczba stron", &TRMLCfg::pagecount},
};
static_assert(std::size(lines) == configLines - 2);

template <typename... Functions>
struct Overloaded : Functions... {
    using Functions::operator()...;
};

QString valueText(const TRMLCfg &cfg, const Line &line) {
    return std::visit(Overloaded{[](std::monostate) { return QString(); },
                                 [&](bool TRMLCfg::*flag) { return MyLib::BoolToStr(cfg.*flag); },
                                 [&](QString TRMLCfg::*text) {
                                     return line.setting == Setting(&TRMLCfg::font_styl)
                                                ? (cfg.*text).trimmed()
                                                : cfg.*text;
                                 },
                                 [&](auto number) { return QString::number(cfg.*number); }},
                      line.setting);
}

void readValue(TRMLCfg &cfg, const Line &line, const QString &value) {
    const auto number = [&] {
        bool isNumber = false;
        const qlonglong read = value.trimmed().toLongLong(&isNumber);
        if (!isNumber)
            throw Exception(u"'%1' is not a number"_s.arg(value));
        return read;
    };
    std::visit(Overloaded{[](std::monostate) {}, [&](bool TRMLCfg::*flag) { cfg.*flag = StrToBool(value); },
                          [&](QString TRMLCfg::*text) {
                              cfg.*text =
                                  line.setting == Setting(&TRMLCfg::font_styl) ? value.trimmed() : value;
                          },
                          [&](quint32 TRMLCfg::*field) { cfg.*field = quint32(number()); },
                          [&](qint32 TRMLCfg::*field) { cfg.*field = qint32(number()); }},
               line.setting);
}

std::optional<QString> valueOf(const QString &line) {
    const qsizetype mark = line.indexOf(u'#');
    return mark < 0 ? std::nullopt : std::optional(line.sliced(mark + 1));
}

} // namespace

void WriteCfgSection(QStringList &Lines, const QString &Nazwa, const TRMLCfg &Cfg) {
    while (Lines.size() < configLines)
        Lines.append(u"  -"_s);
    Lines[0] = opening;
    for (int line = 1; line < configLines - 1; ++line) {
        const Line &setting = lines[line - 1];
        QString value = line == int(ConfigLine::name) ? Nazwa : valueText(Cfg, setting);
        // Else all later settings would stand a line too low.
        value.replace(u"\r\n"_s, u" "_s).replace(u'\n', u' ');
        Lines[line] = u"  "_s + setting.key.toString().leftJustified(16) + u'#' + value;
    }
    if (Lines[configLines - 1] == u"<HTML>") // the closing line was missing
        Lines.insert(configLines - 1, QString());
    Lines[configLines - 1] = closing;
}

void ParseCfgSection(const QStringList &Lines, TRMLCfg &Cfg) {
    try {
        for (int line = 1; line < configLines - 1; ++line) {
            const Line &setting = lines[line - 1];
            if (std::holds_alternative<std::monostate>(setting.setting))
                continue;
            if (line >= Lines.size())
                throw Exception(u"Line %1 is missing"_s.arg(line));
            if (const auto value = valueOf(Lines[line]))
                readValue(Cfg, setting, *value);
        }
        Cfg.looppagecount = 0;
    } catch (const Exception &) {
        throw Exception(
            u"Błędna struktura sekcji z konfiguracją wydruku (pierwsze %1 linii)"_s.arg(configLines));
    }
}

std::optional<QString> configValue(const QStringList &Lines, ConfigLine line) {
    return valueOf(Lines.value(int(line)));
}

int firstLineOfPage(const QStringList &Lines) {
    return Lines.value(configLines - 1) == closing ? configLines : configLines - 1;
}

QString templateNumber(int document) { return u"%1"_s.arg(document, 4, 10, QChar(u'0')); }

QString standardTemplateName(int document) { return templateNumber(document) + u".rml"_s; }

QString withoutFolder(const QString &path) { return path.sliced(nameStart(path)); }

bool isStandardTemplateName(const QString &name) {
    const QString file = withoutFolder(name);
    return file.size() == 8 &&
           std::ranges::all_of(file.first(4), [](QChar c) { return c >= u'0' && c <= u'9'; });
}
