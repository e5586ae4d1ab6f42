# `make play` opens the game, `make test` runs all tests. ARGS="…" is passed to the program. JOBS=n runs n jobs at
# once. With SANITIZE=1, `make test` only runs the tests of the network, the server and the bots. They are built with
# sanitizers, which report memory errors and undefined behaviour.

JOBS ?= $(shell nproc)
export CCACHE_SLOPPINESS = pch_defines,time_macros
export CCACHE_DEPEND = 1
# Without this, ccache reads the precompiled headers again for each file.
export CCACHE_INODECACHE = 1

# Hides reports about leaks, because system libraries don't free all of their memory at exit. If there isn't enough
# memory, malloc returns null as it does without sanitizers.
export ASAN_OPTIONS = detect_leaks=0:allocator_may_return_null=1
# Names the functions in the reports. The default program for this belongs to a package that isn't installed.
export ASAN_SYMBOLIZER_PATH = /usr/bin/addr2line
TESTS := build/$(if $(SANITIZE),sanitized,test)

.PHONY: play package simulate picture test check-includes bench services clean
.PHONY: build-game build-services build-simulate build-fast build-test
.DEFAULT_GOAL := play

play: build-game
	@build/fast/game $(ARGS) || [ $$? = 3 ]  # 3: the game has explained why it can't start

services: build-services
	@build/fast/services $(ARGS)

# Makes a Debian package of the game and the server, which installs them without the sources.
package: build-game
	@tools/with-build-lock build/fast tools/package build/fast

# Simulates battles of bots and prints statistics, to balance the game.
simulate: build-simulate
	@build/fast/simulate $(ARGS)

# Draws a template (OF=popups/AlertPopup) or a scene (OF=scenes/MainScene) into a PNG file. Optional: STATE=Locked
# LANGUAGE=de RATIO=20:9 OUT=x.png, and AFTER=0.3 for the picture after 0.3 seconds, such as during an animation.
picture: $(if $(OF),build-test)
	@$(TESTS)/picture $(or $(OF),$(error Name a template, for example: make picture OF=popups/AlertPopup)) \
		$(if $(findstring command,$(origin LANGUAGE)),--language $(LANGUAGE)) \
		$(addprefix --state ,$(STATE)) $(addprefix --ratio ,$(RATIO)) $(addprefix --after ,$(AFTER)) \
		$(addprefix --out ,$(OUT))

test: build-test
	@$(if $(ARGS),$(TESTS)/tests --gtest_brief=1 $(ARGS),tools/run-tests $(TESTS)/tests $(JOBS))

# Compiles each file separately to find missing includes. Later runs only check what has changed.
check-includes:
	@tools/with-build-lock $(TESTS) $(MAKE) --no-print-directory $@-locked

# Runs the benchmarks and measures the build times. With AGAINST=COMMIT, shows instead which benchmarks have become
# slower or faster since that commit. Useful after changes to drawing or battles.
bench: build-fast
	@$(if $(AGAINST),tools/compare-benchmarks $(AGAINST) $(filters),build/fast/bench $(filters) && tools/measure-builds)
# Quoted, because filters contain | and ().
filters = $(patsubst %,'%',$(ARGS))

# The build folders: build/fast is optimised, for players and benchmarks; build/test is quick to rebuild;
# build/sanitized has the sanitizers. Only one build runs in each at a time.
build-game build-services build-simulate build-fast:
	@tools/with-build-lock build/fast $(MAKE) --no-print-directory $@-locked >&2  # keeps `make simulate > file` clean
build-test:
	@tools/with-build-lock $(TESTS) $(MAKE) --no-print-directory $@-locked

build-game-locked build-services-locked build-simulate-locked: build-%-locked: build/fast/build.ninja
	@tools/build build/fast $* $(JOBS)
build-fast-locked: build/fast/build.ninja  # with the benchmarks, which players don't need
	@tools/build build/fast bench $(JOBS)
build-test-locked: $(TESTS)/build.ninja
	@tools/build $(TESTS) tests $(JOBS)

check-includes-locked: $(TESTS)/build.ninja
	@tools/build $(TESTS) check-includes $(JOBS)

# CMake stores absolute paths. A build folder that was moved or copied would compile the sources of the old place, so
# it is configured again.
if_moved = $(shell [ "$$(sed -n 's/^CMAKE_HOME_DIRECTORY:INTERNAL=//p' $1/CMakeCache.txt 2>/dev/null)" -ef . ] || \
	echo configure-again)
.PHONY: configure-again
# Installs missing packages and configures a build folder from scratch. Hides CMake's progress, but not its errors.
configure = tools/install-packages $1 && rm -f $(addprefix $1/,CMakeCache.txt game services simulate tests) && \
	cmake -S . -B $1 -G Ninja > /dev/null

build/fast/build.ninja: CMakeLists.txt tools/packages.txt $(call if_moved,build/fast)
	@$(call configure,build/fast) -DCMAKE_BUILD_TYPE=Release
$(TESTS)/build.ninja: CMakeLists.txt tools/packages.txt $(call if_moved,$(TESTS))
	@$(if $(SANITIZE),mkdir -p $(TESTS) build/test/assets && ln -sfn ../test/assets $(TESTS)/assets)  # shares the assets
	@$(call configure,$(TESTS)) -DCMAKE_BUILD_TYPE=Debug $(if $(SANITIZE),-DSANITIZE=ON)

clean:
	@rm -rf build
