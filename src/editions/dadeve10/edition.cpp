// What makes this library the current edition. Everything else is shared code.
