#pragma once

#include <QByteArray>

class TField;

// Long contents of which few are ever read may stay on the server: the dataset then holds an empty value that
// says there is one. A system that leaves some there sets this, by which their fields fetch what they hold.
extern QByteArray (*contentOnServer)(const TField &);
