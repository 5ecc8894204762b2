// Row checksums (X_CRC) show that a row was changed past the program. A checksum is the row's values as text,
// "®name©value®name©value®", scrambled, behind its length in four bytes.

#include "foundation/stored_constants.h"
#include "platform/system/code_page_1250.h"
#include "platform/system/finally.h"
#include "tables/rado_edit_support.h"

#include <QScopedValueRollback>
#include <QtEndian>

using namespace Qt::StringLiterals;
using namespace rado;

namespace {

constexpr qsizetype lengthBytes = 4;
constexpr qsizetype longestValue = 255;

QByteArray shifted(QByteArray bytes, int direction) {
    for (qsizetype i = 0; i < bytes.size(); ++i)
        bytes[i] = char(bytes.at(i) + direction * checksumTable[size_t(i) % checksumTable.size()]);
    return bytes;
}

bool canBeCovered(const TField &field, const QStringList &excluded) {
    return isOwnData(field) && !isBulky(field) && !excluded.contains(field.FieldName, Qt::CaseInsensitive);
}

} // namespace

void RADOTable::GenCRC() {
    TField *checksum = FindField(u"X_CRC");
    if (!checksum)
        return;
    QString text = QString::fromUtf16(installationText) + u"©®"_s;
    for (const TField *field : Fields()) {
        // Order and selection change without a post.
        if (!canBeCovered(*field, CRCExcludedFields) || field->FieldName == u"X_J" ||
            field->FieldName == u"X_P" || field->IsNull())
            continue;
        if (const QString value = field->AsString(); value.size() <= longestValue)
            text += field->FieldName + u'©' + value + u'®';
    }
    const QByteArray scrambled = shifted(toCodePage1250(text), 1);
    QByteArray length(lengthBytes, Qt::Uninitialized);
    qToLittleEndian(quint32(scrambled.size()), length.data());
    checksum->SetAsBytes(length + scrambled);
}

void RADOTable::GenCRCForAll() {
    if (!FindField(u"X_CRC"))
        return;
    const QScopedValueRollback underWay(CRCNeedGen, false); // dropping the filter may open the table again
    DisableLFormAll({}, {});
    const Finally window([this] { EnableLFormAll(); });
    const auto off = eventsOff(*this);
    const QScopedValueRollback noLocks(DisableLocks, true);
    const QScopedValueRollback noRequery(DisableAfterPostRequery, true);
    for (First(); !Eof(); Next()) {
        Edit();
        Post(); // makes the checksum
    }
}

bool RADOTable::CheckCRC() {
    const TField *checksum = FindField(u"X_CRC");
    if (!checksum)
        return true;
    const QByteArray stored = checksum->AsBytes();
    const qsizetype length = stored.size() < lengthBytes ? 0 : qFromLittleEndian<quint32>(stored.constData());
    if (length == 0 || length > stored.size() - lengthBytes)
        return false;
    // Compared as bytes, in which a letter that the code page lacks reads the same on both sides.
    const QByteArray text = shifted(stored.mid(lengthBytes, length), -1);
    for (const TField *field : Fields()) {
        if (!canBeCovered(*field, CRCExcludedFields))
            continue;
        const QByteArray name = toCodePage1250(QString(u'®' + field->FieldName + u'©'));
        const qsizetype place = text.indexOf(name);
        if (place >= 0 && !QByteArrayView(text)
                               .sliced(place + name.size())
                               .startsWith(toCodePage1250(QString(field->AsString() + u'®')))) {
            CRCFieldError = field->FieldName;
            return false;
        }
    }
    return true;
}

bool RADOTable::CheckCRCRecord() { return !CRCRestricted || NoRecords() || CheckCRC(); }

void RADOTable::CRCAddExclField(const QString &FName) {
    if (CRCRestricted && !CRCExcludedFields.contains(FName))
        CRCExcludedFields += FName;
}
