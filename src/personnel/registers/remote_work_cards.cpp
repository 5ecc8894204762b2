#include "personnel/registers/remote_work_cards.h"

// Not built yet: the cards stay as they are.
void replaceRemoteDaysInCards(const RemotePeriod &, const RemotePeriod &) {}
