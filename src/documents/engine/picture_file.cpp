#include "documents/engine/picture_file.h"

#include "foundation/main_var.h"
#include "platform/dataset/field.h"
#include "platform/system/system_path.h"

#include <QSaveFile>

QString pictureFile(const TField &field, const QString &name) {
    const QByteArray picture = field.AsBytes();
    if (picture.isEmpty())
        return {};
    const QString path = systemPath(MainVar::mainTempDirectory) + u'/' + name;
    QSaveFile file(path);
    return file.open(QIODevice::WriteOnly) && file.write(picture) == picture.size() && file.commit()
               ? path
               : QString();
}
