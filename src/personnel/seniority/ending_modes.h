#pragma once

#include <QString>

class TField;

// How an employment ended: a way (Sposob_ustania_stos_pracy), and a mode that is counted within the way.

enum class WayOfEnding { dissolution, specialCase, expiry, none };

// The modes of a dissolution that rules tell apart.
namespace Dissolution {
enum : int { byAgreement = 0, noticeByEmployer = 1, noticeByEmployee = 4, termIsOver = 6, workIsDone = 7 };
constexpr bool isByNotice(int mode) { return mode == noticeByEmployer || mode == noticeByEmployee; }
} // namespace Dissolution

// Empty for the mode "inne" and for what is no mode of that way.
QString legalBasisOfEnding(WayOfEnding way, int mode);

// Has the field of the mode shown and entered by the texts of the row's way. Its own texts are those of a
// dissolution; the fields of its name with "_2" and "_3" behind carry those of the next two ways.
void showModeByWayOfEnding(TField &mode);
