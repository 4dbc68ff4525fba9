#!/bin/bash
# Runs a link command. Functions that it misses get the body NotBuilt(), and are listed in PROGRAM.unfilled.
program=$(sed -E 's/.* -o ([^ ]+) .*/\1/' <<<"$*")
: >$program.unfilled
"$@" -Wl,--no-demangle 2>$program.link && exit 0
missing=$(sed -nE 's/.*undefined symbol: (_Z[A-Za-z0-9_]+).*/\1/p' $program.link | sort -u)
[ -n "$missing" ] || { c++filt <$program.link; exit 1; }
c++filt <<<"$missing" >$program.unfilled
for symbol in $missing; do
    # The sanitizer asks for the type of a class whose virtual functions are still missing.
    [[ $symbol != _ZTI* ]] || echo ".data; .globl $symbol; $symbol: .zero 64"
    # What has no parameter list is data, and can't throw.
    c++filt $symbol | grep -q '(' || continue
    echo ".text; .globl $symbol; $symbol: lea 1f(%rip), %rdi; jmp NotBuilt; 1: .asciz \"$symbol\""
done >$program.unfilled.s
echo '.section .note.GNU-stack,"",@progbits' >>$program.unfilled.s
as $program.unfilled.s -o $program.unfilled.o && exec "$@" $program.unfilled.o
