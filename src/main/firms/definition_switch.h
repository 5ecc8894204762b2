#pragma once

// Lists know their components and definition by number, closed ones too. LocalDef changes whether a number is
// one of the common definitions or of the firm's own, which go separate ways from the day they are copied. So
// it stays while a list of the firm would come to mean something else: throws then.
void refuseSwitchOfDefinitions(int firm, bool toOwn);
