/*
 * Chooses the folder anew on each call by asking the disk; the library's path is returned without
 * checking that it exists.
 */
#include "foundation/pictures/pictures_folder.h"

#include "foundation/main_var.h"
#include "platform/system/machine.h"
#include "platform/system/system_path.h"

#include <QFileInfo>

using namespace Qt::StringLiterals;

QString picturesFolder() {
    const QString ofProgram = systemPath(MainVar::mainMainDirectory) + u"/IMAGES/"_s;
    return QFileInfo::exists(ofProgram) ? ofProgram : QFileInfo(libraryFile()).path() + u"/dadeve/IMAGES/"_s;
}
