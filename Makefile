# `make play` opens the game, `make test` runs all tests. They install missing packages and use the presets of
# CMakePresets.json. ARGS="…" is passed to the program. JOBS=n runs n jobs at once. With SANITIZE=1, the tests report
# memory errors and undefined behaviour.

JOBS ?= $(shell nproc)
export CMAKE_BUILD_PARALLEL_LEVEL = $(JOBS)
SHELL := bash
.SHELLFLAGS := -o pipefail -c
TESTS := $(if $(SANITIZE),sanitized,test)

.PHONY: play package simulate picture test check-includes bench services clean
.PHONY: build-game build-simulate build-fast build-test

play: build-game
	@build/fast/game $(ARGS) || [ $$? = 3 ]  # 3: the game has explained why it can't start

services: build-game
	@build/fast/services $(ARGS)

# Makes a Debian package of the game and the server, which installs them without the sources.
package: build-game
	@flock build/fast tools/package build/fast

# Simulates battles of bots and prints statistics, to balance the game.
simulate: build-simulate
	@build/fast/simulate $(ARGS)

# Draws a template (OF=popups/AlertPopup) or a scene (OF=scenes/MainScene) into a PNG file. Optional: STATE=Locked
# LANGUAGE=de RATIO=20:9 OUT=x.png, and AFTER=0.3 for the picture after 0.3 seconds, such as during an animation.
picture: $(if $(OF),build-test)
	@build/$(TESTS)/picture $(or $(OF),$(error Name a template, for example: make picture OF=popups/AlertPopup)) \
		$(if $(findstring command,$(origin LANGUAGE)),--language $(LANGUAGE)) \
		$(addprefix --state ,$(STATE)) $(addprefix --ratio ,$(RATIO)) $(addprefix --after ,$(AFTER)) \
		$(addprefix --out ,$(OUT))

test: build-test
	@$(if $(ARGS),build/$(TESTS)/tests --gtest_brief=1 $(ARGS),ctest --preset $(TESTS) -j $(JOBS) $(only_failures))
# Unless the output goes to a terminal, leaves out the two lines for each suite that passes.
only_failures = $(if $(MAKE_TERMOUT),,| grep -Ev '^ +Start +[0-9]+: |Passed +[0-9.]+ sec')

# Compiles each file separately to find missing includes. Later runs only check what has changed.
check-includes:
	@tools/build $(TESTS) check-includes

# Runs the benchmarks. With AGAINST=COMMIT, shows instead which of them have become slower or faster since that commit.
# Useful after changes to drawing or battles.
bench: build-fast
	@$(if $(AGAINST),tools/compare-benchmarks $(AGAINST),build/fast/bench) $(patsubst %,'%',$(ARGS))

build-game build-simulate: build-%:
	@tools/build fast $* >&2  # keeps `make simulate > file` clean
build-fast:
	@tools/build fast all bench >&2
build-test:
	@tools/build $(TESTS) all

clean:
	@rm -rf build
