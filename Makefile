# The front door. Each goal first installs and builds what it needs.
#   make run             Quennet in a practice world: lobby server, sample maps and games, engine. Its servers need the
#                        ports 8080 and 8200 to 8202 of this machine
#   make run PLAYER=bob  a second player, who joins the lobby server that already runs
#   make run OFFER=9.9.9.9  the update site offers this build as that version; for Moxwell a revision: OFFER=999.
#                        Once a player has installed it, only a higher one is offered to him
#   make run PRESET=dev  with the sanitizers on, in a practice world of its own
#   make run PROGRAM=tavisk  the editor of the engine's settings, on the player's engine
#   make run PROGRAM=moxwell PLAYER=bob  the older lobby client
#   make test            every test, with the sanitizers on
#   make bench           the measurements; what the programs say meanwhile is in build/*_bench.log
#   make format          all sources in the project's style
# JOBS=2 compiles and tests with two cores instead of all.

PLAYER ?= ann
PRESET ?= release
JOBS ?= $(or $(CMAKE_BUILD_PARALLEL_LEVEL),$(shell nproc))

.PHONY: run test bench format check-format release dev packages

run: $(PRESET)
	@exec env PRESET=$(PRESET) OFFER=$(OFFER) tools/practice_world.sh $(PLAYER)

test: dev build/locales/de_DE.UTF-8
	@tools/check_includes.sh
	@ctest --preset dev --parallel $(JOBS)

bench: release
	@cmake --build --preset release --parallel $(JOBS) --target quennet_bench moxwell_bench
	@for program in quennet_bench moxwell_bench; do \
		tests/in_own_world.sh build/release/$$program 2>build/$$program.log || { tail build/$$program.log; exit 1; }; \
	done

# These two write the same, and each release of Debian has one of them. Newer ones break lambdas differently.
formatter = clang-format-$(shell grep -q VERSION_ID=.12 /etc/os-release && echo 16 || echo 17)
format: FORMAT_OPTIONS = -i
check-format: FORMAT_OPTIONS = --dry-run -Werror
format check-format:
	@tools/install_packages.sh $(formatter)
	@git ls-files '*.h' '*.cpp' | xargs -P $(JOBS) -n 50 $(formatter) $(FORMAT_OPTIONS)

release dev: packages
	@[ -f build/$@/build.ninja ] || cmake --preset $@
	@cmake --build --preset $@ --parallel $(JOBS)

packages:
	@tools/install_packages.sh

# For the tests of the decimal comma: most machines have no German locale.
build/locales/de_DE.UTF-8: | packages
	@mkdir -p build/locales
	@localedef -i de_DE -f UTF-8 $@
