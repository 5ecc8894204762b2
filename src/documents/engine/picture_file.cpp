/*
 * Writes a picture field to the temporary directory under a name made from its content.
 */
#include "documents/engine/picture_file.h"

#include "foundation/main_var.h"
#include "platform/dataset/field.h"
#include "platform/system/system_path.h"

#include <QCryptographicHash>
#include <QSaveFile>

using namespace Qt::StringLiterals;

QString pictureFile(const TField &field) {
    const QByteArray picture = field.AsBytes();
    if (picture.isEmpty())
        return {};
    // Eight bytes give 16 hex digits; the same picture in the same field gets the same path again.
    const QByteArray fingerprint = QCryptographicHash::hash(picture, QCryptographicHash::Sha256).first(8);
    const QString path = u"%1/zd_%2_%3.bmp"_s.arg(systemPath(MainVar::mainTempDirectory), field.FieldName,
                                                  QString::fromLatin1(fingerprint.toHex()));
    // QSaveFile replaces the target only on commit, so a failed write leaves an earlier file
    // whole.
    QSaveFile file(path);
    return file.open(QIODevice::WriteOnly) && file.write(picture) == picture.size() && file.commit()
               ? path
               : QString();
}
