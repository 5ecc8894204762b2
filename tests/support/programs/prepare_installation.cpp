// Makes, in the folder that its argument names, the installation that tests copy.

#include "support/installation.h"

#include <QDir>

int main(int argc, char **argv) {
    if (argc != 2)
        return 2;
    QDir folder(QString::fromLocal8Bit(argv[1]));
    if (!folder.removeRecursively() || !QDir().mkpath(folder.path()))
        return 1;
    setUpInstallation(folder.path());
}
