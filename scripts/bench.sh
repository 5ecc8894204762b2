#!/usr/bin/env bash
# Builds and runs the speed measurements. An argument names one of them (a file of bench/ without its ending); further
# ones go to it.
set -euo pipefail
cd "$(dirname "$0")/.."

scripts/install-packages.sh
cmake --preset release -DDADEVE_BENCH=ON
cmake --build --preset release --target benchmarks
wanted=${1:-*}
for program in build/release/bin/bench_$wanted; do
  echo "== ${program##*/bench_}"
  "$program" "${@:2}"
done
