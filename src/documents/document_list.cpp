#include "documents/document_list.h"

#include "documents/document_settings.h"
#include "documents/documents_module.h"
#include "documents/user_document.h"
#include "foundation/main_var.h"
#include "foundation/window_message_numbers.h"
#include "platform/system/window_messages.h"

#include <algorithm>
#include <map>

using namespace Qt::StringLiterals;

int DocumentList::indexOf(int number) const {
    return int(std::ranges::find(Items, number, &TRML::Ide) - Items.begin());
}

TRML *DocumentList::document(int number) const {
    const int index = indexOf(number);
    return index < Count() ? Items[size_t(index)].get() : nullptr;
}

void DocumentList::remove(int number) {
    std::erase_if(Items, [&](const auto &document) { return document->Ide == number; });
}

// --- Documents of users

void DocumentList::rename(int number, const QString &name, const QString &ownTemplate) {
    const int index = indexOf(number);
    if (index == Count() || Items[size_t(index)]->Nazwa == name)
        return;
    auto renamed = TRML::Create<RMLUserDefined>(number, name, RmlDM->DataCollection);
    renamed->ChosenMakieta = Items[size_t(index)]->ChosenMakieta;
    if (!ownTemplate.isEmpty())
        renamed->WriteCfg(ownTemplate, renamed->ReadCfg(ownTemplate));
    Items[size_t(index)] = std::move(renamed);
}

void DocumentList::CreateUserDefinedObjects() {
    RmlDM->chooseDatabase();
    if (MainVar::mainImportUserTemplates)
        ImportUserTemplates();
    for (const int number : documentsWithSettings()) {
        if (number < RMLUserDefined::firstNumber || document(number))
            continue;
        try {
            Add(TRML::Create<RMLUserDefined>(number, documentSetting(&DocumentSettings::name, number),
                                             RmlDM->DataCollection));
        } catch (const Exception &) { // one that can't be read keeps nobody from the others
        }
    }
    RmlDM->SortCommonTags();
    RmlDM->listDocuments();
}

// Only for numbers that have no document: that one may have another template in use.
void DocumentList::ImportUserTemplates() {
    try {
        QStringList names = RmlDM->templatesBeginningWith(u"09"_s);
        names.sort();
        std::map<int, QString> templates;
        for (const QString &name : names)
            if (const int number = name.section(u'.', 0, 0).toInt(); number >= RMLUserDefined::firstNumber)
                templates[number] = name;
        for (const int number : documentsWithSettings())
            templates.erase(number);
        for (const auto &[number, name] : templates)
            storeDocumentSettings(number, {.activeTemplate = name,
                                           .name = RmlDM->GetNazwa(name),
                                           .windows = RmlDM->GetWJakichOknach(name)});
    } catch (const Exception &) { // the documents that are known can be printed all the same
    }
}

// --- The next printing

void DocumentList::SetAktywnaMakieta(int NrDokumentu, const QString &AMakieta, bool SetDefaultPrn) {
    TRML *chosen = document(NrDokumentu);
    if (!chosen)
        return;
    chosen->Makieta(); // repairs the setting when it names a template that is gone
    chosen->ChosenMakieta = AMakieta;
    if (!SetDefaultPrn)
        return;
    Cfg = chosen->ReadCfg();
    const bool isStandard = Cfg.opis == chosen->stdCfg.opis;
    sendWindowMessage(MainVar::MainFormHandle, isStandard ? standardPageMessage : ownPageMessage, NrDokumentu,
                      isStandard ? 0 : indexOf(NrDokumentu));
}

int DocumentList::PrintHeaderAndFooter(int Ide) {
    TRML *printed = document(Ide);
    if (!printed)
        return 0;
    printed->stdCreateFile();
    if (!RmlDM->readTemplate(printed->ChosenMakieta)) // none was chosen, or it was deleted
        printed->ChosenMakieta = printed->Makieta();
    Cfg = printed->ReadCfg();
    return (Cfg.headerfooter ? 0 : 6) | (Cfg.other & 8 ? 2 : 0) | (Cfg.other & 1 ? 8 : 0);
}
