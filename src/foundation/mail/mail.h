#pragma once

#include <QString>

namespace Lib {

// Sends a mail by the mail settings of user UId, or of user 1 when he has none, and keeps it in MAILBOX.
// Addresses are separated by ";". Without a file named Attachment it goes out alone. A failure throws.
bool SendMail(const QString &Adres, const QString &AdresDW, const QString &AdresUDW, const QString &Temat,
              const QString &Opis, const QString &Attachment, int UId);

} // namespace Lib
