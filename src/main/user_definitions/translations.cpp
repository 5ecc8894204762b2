/*
 * Keeps track of which interface texts were changed by users, and limits the choice of document
 * languages to the current user's rows. The handlers of LangSetT work together through CHANGED and
 * OldLangNative: BeforeEdit keeps the translation, BeforePost compares with it and may set the
 * mark, and BeforeDelete refuses rows without the mark.
 */
#include "main/user_definitions/translations.h"

#include "foundation/code_fields.h"
#include "foundation/main_var.h"
#include "main/lang_data.h"
#include "platform/system/exception.h"

using namespace Qt::StringLiterals;

Translations::Translations() {
    LangSetT->OnNewRecord = [](TDataSet &text) { text[u"CHANGED"].SetAsBoolean(true); }; // a copy as well
    LangSetT->BeforeEdit = [this](TDataSet &text) { OldLangNative = text[u"NATIVE"].AsString(); };
    LangSetT->BeforePost = handler(this, &Translations::LangSetTBeforePost);
    LangSetT->AfterPost = [this](TDataSet &) {
        if (LangSetT->InsertState) // the server makes the short texts of the list
            LangSetT->Requery();
    };
    LangSetT->BeforeDelete = [](TDataSet &text) {
        if (!text[u"CHANGED"].AsBoolean()) // it came with the program
            throw AbortException();
    };
    showAsMark(LangSetT[u"CHANGED"]);

    // The filter is built at each opening, so it takes the user number of that moment and not the
    // one at construction.
    DocLangT->BeforeOpen = [this](TDataSet &) {
        DocLangT->PFilter = u"[X_IUSER]=%1"_s.arg(MainVar::mainUserIde);
    };
    DocLangT->OnNewRecord = [](TDataSet &choice) { choice[u"X_IUSER"].SetAsInteger(MainVar::mainUserIde); };
    DocLangT[u"X_ILANG"].OnGetText = [](TField &language, QString &text, bool) {
        showLanguage(language, text);
    };
    DocLangT[u"X_ILANG"].OnSetText = enterLanguage;
}

void Translations::LangSetTBeforePost() {
    const QString translated = LangSetT[u"NATIVE"].AsString();
    // Emptying a translation or posting it unchanged doesn't set the mark, and nothing here takes
    // it away again.
    if (!translated.isEmpty() && translated != OldLangNative)
        LangSetT[u"CHANGED"].SetAsBoolean(true);
}
