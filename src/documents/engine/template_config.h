#pragma once

#include <QStringList>

#include <optional>

// The page settings of a document, as the first lines of its template hold them. Margins are millimetres.
struct TRMLCfg {
    QString opis;
    quint32 lewy_marg = 0, gorny_marg = 0, prawy_marg = 0, dolny_marg = 0;
    quint32 orientacja = 0; // see PageOrientation
    QString font_styl;
    qint32 font_size = 0;
    quint32 bklightcell = 0, bknormalcell = 0, bkdarkcell = 0, bktable = 0; // numbers of shades
    bool nogreys = false;
    bool defaults = false; // not stored
    bool menuprint = false, headerfooter = false;
    quint32 other = 0; // bits for header and footer
    quint32 pagecount = 0;
    qint32 looppagecount = 0; // page breaks in loops, counted by each rendering

    bool operator==(const TRMLCfg &) const = default;
};
enum PageOrientation : quint32 { portraitPage, landscapePage };

// The section is an HTML comment of fixed length, so that the values stand in lines of known number.
enum class ConfigLine {
    name = 1,
    description = 2,
    windows = 15,
    printMenu = 16,
    headerFooter = 17,
    other = 18
};
inline constexpr int configLines = 21;

// Overwrites the first lines, whatever they hold.
void WriteCfgSection(QStringList &Lines, const QString &Nazwa, const TRMLCfg &Cfg);
// Fails when a line is missing or holds no number. A line without "#" leaves its setting as it was.
void ParseCfgSection(const QStringList &Lines, TRMLCfg &Cfg);
// None when the line is missing or has no "#".
std::optional<QString> configValue(const QStringList &Lines, ConfigLine line);
// The page's own text begins here; older templates lack the closing line of the section.
int firstLineOfPage(const QStringList &Lines);
inline bool isPageBreak(const QString &line) { return line.contains(u"NOWA STRONA"); }

QString withoutFolder(const QString &path); // a template's name, where a file is named
QString standardTemplateName(int document); // "0036.rml"
bool isStandardTemplateName(const QString &name);
// All templates of a document begin with it.
QString templateNumber(int document);
