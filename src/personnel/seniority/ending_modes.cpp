#include "personnel/seniority/ending_modes.h"

#include "foundation/code_fields.h"
#include "foundation/lib_general.h"
#include "platform/dataset/dataset.h"

#include <span>

using namespace Qt::StringLiterals;

namespace {

// In the order of the modes in personnel_codes.h.
constexpr QStringView dissolutionBases[] = {
    u"za porozumieniem stron (art.30 §1 pkt.1 KP)",
    u"przez pracodawcę z zachowaniem okresu wypowiedzenia (art.30 §1 pkt.2 KP)",
    u"przez pracodawcę bez zachowania okresu wypowiedzenia (art.30 §1 pkt.3 KP) z przyczyn leżących po "
    u"stronie pracownika i zawinionych przez pracownika (art.52 §1 KP)",
    u"przez pracodawcę bez zachowania okresu wypowiedzenia (art.30 §1 pkt.3 KP) z przyczyn leżących po "
    u"stronie pracownika ale niezawinionych przez pracownika (art.53 §1 KP)",
    u"przez pracownika z zachowaniem okresu wypowiedzenia (art.30 §1 pkt.2 KP)",
    u"przez pracownika bez zachowania okresu wypowiedzenia (art.55 KP)",
    u"z upływem czasu, na który była zawarta (art.30 §1 pkt.4 KP)",
    u"z dniem ukończenia pracy, dla której wykonania była zawarta (art.30 §1 pkt.5 KP)",
};
constexpr QStringView specialCaseBases[] = {
    u"rozwiązanie stosunku pracy przez pracownika bez wypowiedzenia, za 7 dniowym uprzedzeniem złożonym "
    u"w terminie 2 miesięcy od daty zawiadomienia przewidzianego w art.23(1) §3 KP (art.23(1) §4 KP)",
    u"rozwiązanie umowy o pracę przez pracownika bez wypowiedzenia, za 3 dniowym uprzedzeniem, z "
    u"pracodawcą, u którego pracownik podjął zatrudnienie przed przywróceniem do pracy, złożonym w ciągu"
    u" 7 dni od przywrócenia do pracy (art.48 §2 KP)",
    u"rozwiązanie umowy o pracę przez syndyka lub likwidatora, w razie ogłoszenia upadłości lub "
    u"zarządzenia likwidacji zakładu pracy i braku środków na wynagrodzenia dla pracowników (art.7a "
    u"ustawy z 28/12/1989 o szczególnych zasadach rozwiązywania stosunków pracy z przyczyn dotyczących "
    u"zakładu pracy)",
};
constexpr QStringView expiryBases[] = {
    u"z powodu śmierci pracodawcy (art.63(2) KP)",
    u"z powodu śmierci pracownika (art.63(1) KP)",
    u"z powodu tymczasowego aresztowania pracownika (art.66 KP)",
};
constexpr std::span<const QStringView> basesByWay[] = {dissolutionBases, specialCaseBases, expiryBases};

size_t wayOfRow(const TField &mode, QStringView whenUnknown) {
    const int way = (*mode.DataSet())[u"Sposob_ustania_stos_pracy"].AsInteger();
    if (way < 0 || way > int(WayOfEnding::none))
        Lib::RaiseException(whenUnknown.toString());
    return size_t(way);
}

} // namespace

QString legalBasisOfEnding(WayOfEnding way, int mode) {
    if (size_t(way) >= std::size(basesByWay) || size_t(mode) >= basesByWay[size_t(way)].size())
        return {};
    return basesByWay[size_t(way)][size_t(mode)].toString();
}

void showModeByWayOfEnding(TField &mode) {
    const TField &special = mode.DataSet()->FieldByName(mode.FieldName + u"_2"_s);
    const TField &expiry = mode.DataSet()->FieldByName(mode.FieldName + u"_3"_s);
    const decltype(mode.OnGetText) showBlank = [](TField &sender, QString &text, bool) {
        SmallIntGetText(sender, text, {u" "_s});
    };
    const decltype(mode.OnSetText) readBlank = [](TField &sender, const QString &text) {
        SmallIntSetText(sender, text, {u" "_s});
    };
    const std::array show = {mode.OnGetText, special.OnGetText, expiry.OnGetText, showBlank};
    const std::array read = {mode.OnSetText, special.OnSetText, expiry.OnSetText, readBlank};
    mode.OnGetText = [show](TField &sender, QString &text, bool displayText) {
        show[wayOfRow(sender, u"Nieokreślony 'Sposób ustania stos.pracy'")](sender, text, displayText);
    };
    mode.OnSetText = [read](TField &sender, const QString &text) {
        read[wayOfRow(sender, u"Nieokreślony 'Sposób ustania stosunku pracy'")](sender, text);
    };
}
