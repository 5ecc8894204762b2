#include "documents/document_settings.h"

#include "documents/engine/template_config.h"
#include "main/data.h"

#include <algorithm>

using namespace Qt::StringLiterals;

namespace {

struct Section {
    QString DocumentSettings::*setting;
    QString name;
};
const Section sections[] = {{&DocumentSettings::activeTemplate, u"AktywneMakiety"_s},
                            {&DocumentSettings::name, u"NazwyDokumentów"_s},
                            {&DocumentSettings::windows, u"WJakichOknach"_s}};

const QString &sectionOf(QString DocumentSettings::*setting) {
    return std::ranges::find(sections, setting, &Section::setting)->name;
}

} // namespace

QString documentSetting(QString DocumentSettings::*setting, int document, const QString &standard) {
    return DM->ReadSystemIniString(MAKSYSINI, sectionOf(setting), templateNumber(document), standard);
}

void storeDocumentSetting(QString DocumentSettings::*setting, int document, const QString &value) {
    DM->WriteSystemIniString(MAKSYSINI, sectionOf(setting), templateNumber(document), value);
}

void storeDocumentSettings(int document, const DocumentSettings &settings) {
    for (const Section &section : sections)
        storeDocumentSetting(section.setting, document, settings.*section.setting);
}

void removeDocumentSettings(int document) {
    for (const Section &section : sections)
        DM->DeleteSystemIniKey(MAKSYSINI, section.name, templateNumber(document));
}

std::vector<int> documentsWithSettings() {
    QStringList keys;
    DM->ReadSystemIniSection(MAKSYSINI, sectionOf(&DocumentSettings::activeTemplate), keys);
    std::vector<int> documents;
    for (const QString &key : keys)
        if (const int document = key.toInt(); document > 0)
            documents.push_back(document);
    std::ranges::sort(documents);
    documents.erase(std::ranges::unique(documents).begin(), documents.end());
    return documents;
}
