#include "forms/wait_window.h"

#include "foundation/lib_screen.h"
#include "foundation/main_var.h"

namespace {

// By language of the interface; the designed text stands in for a missing one.
constexpr QStringView texts[][6] = {
    {u"", u"Please wait. Translation in progress ...", u"Bitte warten. Übersetzung im Gange ...",
     u"S'il vous plaît, attendez. Traduction en cours ...", u"", u"Čekejte prosím. Překlad probíhá ..."},
    {u"Proszę czekać. Baza danych jest aktualizowana ...", u"Please wait. The database is updated ...",
     u"Bitte warten. Die Datenbank aktualisiert ...",
     u"S'il vous plaît attendre. La base de données est mise a jour langue sélectionnée ...", u"",
     u"Čekejte prosím. Databáze je aktualizována ..."}};

} // namespace

TfrmXWait::TfrmXWait(Kind Mode) {
    setWindowFlags(Qt::Tool | Qt::CustomizeWindowHint | Qt::WindowTitleHint);
    setWindowTitle(MainVar::mainProgramName);
    const size_t language = MainVar::mainLanguageIde;
    const QStringView text = language < std::size(texts[Mode]) ? texts[Mode][language] : QStringView();
    Label1.setText((text.isEmpty() ? texts[translation][1] : text).toString());
    Label1.setAlignment(Qt::AlignCenter);
    resize(Label1.sizeHint().width() + Lib::Spp(40), Lib::Spp(60));
    Label1.setGeometry(rect());
}
