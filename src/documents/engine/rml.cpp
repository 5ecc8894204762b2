/*
 * Keeps a document's tags, configuration and template lines, and renders them into page files. The
 * template functions read and write through RmlDM and use Lines and Cfg as shared working state,
 * so a call may replace what an earlier one left there. Preview puts the tables on the rows that
 * the document needs, loads and parses the template, empties and refills the tag values, removes
 * the old pages and hands the lines to Rendering. That order matters: tag values come from the
 * current rows and must be there before the lines are compiled.
 */
#include "documents/engine/rml.h"

#include "documents/document_settings.h"
#include "documents/documents_module.h"
#include "documents/engine/open_tables.h"
#include "documents/engine/page_names.h"
#include "documents/engine/rendering.h"
#include "documents/engine/utf16_file.h"
#include "foundation/lib_text.h"
#include "foundation/main_var.h"
#include "foundation/messages.h"
#include "main/data.h"
#include "main/shown_rows.h"
#include "platform/system/system_path.h"
#include "tables/host_rows.h"
#include "tables/table_walk.h"

#include <QFile>

#include <functional>

using namespace Qt::StringLiterals;

namespace {

constexpr int firstUserDocument = 900;

// The employer is the connected firm, also after a host has looked through the others. Where each employer is
// a firm, "FIRMY" stands on the one that the host has chosen.
void goToOwnFirm(std::optional<TableWalk> &walk) {
    if (!DM || MainVar::mainFirmaIde == 0 || MainVar::mainPcdIde != 0 ||
        DM->FirmT[u"X_I"].AsInteger() == MainVar::mainFirmaIde)
        return;
    // The walk lives in the caller's optional, so it lasts until Preview ends; it is made before
    // Locate leaves the host's row.
    walk.emplace(*DM->FirmT, TableWalk::Rows{.detailsFollow = true});
    DM->FirmT->Locate(u"X_I"_s, MainVar::mainFirmaIde);
}

// The paper of that name may be somebody else's, and have had more pages.
void removePages(const std::function<QString(int)> &pathOf) {
    // A missing first page doesn't stop the search, any later gap does: with pages 1 to 3 on disk
    // it ends at 4.
    for (int page = 1; QFile::remove(pathOf(page)) || page == 1;)
        ++page;
}

} // namespace

TRML::TRML(int Ide, const QString &Nazwa, const QString &DestFilePrefix, const TRMLCfg &Cfg,
           const QString &Tytul)
    : Ide(Ide), Nazwa(Nazwa), Tytul(Tytul.isEmpty() ? Nazwa : Tytul), DestFilePrefix(DestFilePrefix),
      stdFileName(standardTemplateName(Ide)), stdCfg(Cfg) {
    stdCfg.opis = u"Standard"_s;
    stdCfg.menuprint = true;
}

// --- Tags

void TRML::AddTag(const QString &Name, const QString &Desc, bool Visible) {
    if (!Tags.add(Name, Desc, Visible))
        throw Exception(u"Tag %1 w obiekcie %2 jest zdublowany."_s.arg(Name, Lib::PLUpperCase(Nazwa)));
}

void TRML::SetTagValue(const QString &TagName, const TagText &TagValue, const QString &EmptyString) {
    TTag *tag = Tags.find(TagName);
    if (!tag)
        throw Exception(u"Nie znaleziono taga %1 w obiekcie %2"_s.arg(TagName, Lib::PLUpperCase(Nazwa)));
    // A blank value, markup or not, gives way to EmptyString, which counts as data and not as
    // markup.
    tag->Value = TagValue.text.trimmed().isEmpty() ? TagText(EmptyString) : TagValue;
}

// A document that keeps this body must declare the tag, or SetTagValue throws.
void TRML::SetTagsValues() { SetTagValue(u"#TytułDokumentu#"_s, Tytul.toUpper()); }

// --- Templates

QString TRML::stdCreateFile() {
    const bool exists = RmlDM->readTemplate(stdFileName).has_value();
    // An existing template of a document below 900 is written once more on the first call for this
    // object, so it follows AddBody; from 900 on a stored one is kept. One that is gone is written
    // again on any call.
    if (exists && (StdCreated || Ide >= firstUserDocument))
        return stdFileName;
    Lines.clear();
    Cfg = stdCfg;
    WriteCfgSection(Lines, Nazwa, Cfg);
    Lines += {u"<HTML>"_s,
              u"<HEAD> "_s,
              u"  <META HTTP-EQUIV=\"content-type\" CONTENT=\"text/html; charset=utf-8\"> "_s,
              u"  <TITLE>#HTMLTitle#</TITLE>"_s,
              u"</HEAD>"_s,
              u"<BODY>"_s,
              u"<!-- TU MOŻNA ZACZĄĆ WŁAŚCIWĄ TREŚĆ DOKUMENTU -->"_s,
              QString()};
    AddBody();
    Lines +=
        {QString(), u"<!-- TU NALEŻY ZAKOŃCZYĆ WŁAŚCIWĄ TREŚĆ DOKUMENTU -->"_s, u"</BODY>"_s, u"</HTML>"_s};
    RmlDM->writeTemplate(stdFileName, Lines);
    StdCreated = true;
    return stdFileName;
}

QString TRML::Makieta() {
    const QString name = documentSetting(&DocumentSettings::activeTemplate, Ide, stdFileName);
    if (RmlDM->readTemplate(name))
        return name;
    if (name != stdFileName)
        WarningMsg(
            u"Makieta %1 wybrana dla dokumentu %2 nie istnieje.\r\nZostanie użyta makieta standardowa."_s.arg(
                Lib::PLUpperCase(name), Lib::PLUpperCase(Nazwa)));
    // The standard name is stored as the choice, so that the next call doesn't meet the missing
    // template and warn again.
    storeDocumentSetting(&DocumentSettings::activeTemplate, Ide, stdFileName);
    return stdCreateFile();
}

QString TRML::Opis() { return RmlDM->GetOpis(Makieta()); }
QString TRML::HeaderFooter() { return RmlDM->GetHeaderFooter(Makieta()); }
QString TRML::Collection() const { return documentSetting(&DocumentSettings::windows, Ide); }

void TRML::loadTemplate(const QString &name) { Lines = RmlDM->readTemplate(name).value_or(QStringList()); }

void TRML::WriteCfg(const QString &FileName, const TRMLCfg &_Cfg) {
    const auto stored = RmlDM->readTemplate(FileName);
    Lines = stored.value_or(QStringList());
    Cfg = _Cfg;
    WriteCfgSection(Lines, Nazwa, Cfg);
    // A template that isn't stored yet is not created here, though Lines and Cfg have changed all
    // the same.
    if (stored)
        RmlDM->writeTemplate(FileName, Lines);
}

void TRML::WriteCfg(QStringList &SourceLines, const TRMLCfg &_Cfg) {
    Lines = SourceLines;
    Cfg = _Cfg;
    WriteCfgSection(Lines, Nazwa, Cfg);
    SourceLines = Lines;
}

TRMLCfg TRML::readSection(const QString &source) {
    try {
        ParseCfgSection(Lines, Cfg);
    } catch (const Exception &error) {
        // source comes with its leading space, or empty for lines that have no name.
        throw Exception(u"Błąd odczytu makiety%1: \r\n(%2)"_s.arg(source, error.message()));
    }
    return Cfg;
}

TRMLCfg TRML::ReadCfg() {
    loadTemplate(ChosenMakieta);
    return readSection(u' ' + ChosenMakieta);
}

TRMLCfg TRML::ReadCfg(const QString &FileName) {
    loadTemplate(FileName);
    return readSection(u' ' + withoutFolder(FileName));
}

TRMLCfg TRML::ReadCfg(const QStringList &SourceLines) {
    Lines = SourceLines;
    return readSection({});
}

// --- Rendering

QString TRML::Preview(const PreviewJob &job, TRMLCfg &_Cfg) {
    refreshShownRows();
    const HostRows hostRows;
    openMastersOfShownRows();
    std::optional<TableWalk> firms;
    goToOwnFirm(firms);
    KoncowkaNazwyPliku = job.KoncowkaNazwyPliku;
    CurrentTemplateName = withoutFolder(job.FileName);
    if (job.source == presourceFromFile)
        loadTemplate(job.FileName);
    else if (job.source == presourceFromLines)
        Lines = job.SourceLines;
    ParseCfgSection(Lines, Cfg);
    _Cfg = Cfg;

    RmlDM->SetSystemTagValues();
    RmlDM->ClearCommonTagsValues();
    // The object outlives a rendering, so values of the last paper must go. Without data the
    // document's own tags are not filled again.
    Tags.clearValues();
    if (job.mode == previewWithData)
        SetTagsValues();
    for (const int warning : LineCompiler::warnings)
        CondWarnReset(warning);

    const QString prefix = job.FilePrefix.isEmpty() ? DestFilePrefix : job.FilePrefix;
    const auto pathOf = [&](int page) {
        return systemPath(MainVar::mainTempDirectory) + u'/' +
               (job.mode == previewWithData ? pageName(prefix, job.KoncowkaNazwyPliku, Ide, page)
                                            : checkedPageName(job.FileName, page));
    };
    // Done before the first write, or a paper of two pages would leave the third page of a longer
    // one behind.
    removePages(pathOf);
    LineCompiler compiler(job.mode, job.WarningMode, {Tags, RmlDM->CommonTags, RmlDM->SystemTags},
                          {.templateName = job.FileName, .document = Nazwa});
    Rendering rendering(job.mode, compiler,
                        [&](int page, const QStringList &lines) { writeUtf16File(pathOf(page), lines); });
    rendering.render(Lines);
    // If render throws, these results keep their former values, though pages finished before that
    // have already been handed to the writer.
    compileOK = compiler.compileOK;
    IlStron = rendering.pages();
    // Cfg was copied out above, so only the caller's copy gets this count.
    _Cfg.looppagecount = rendering.pageBreaksInLoops();
    return pathOf(1);
}
