# Tower Quorin: `make play` opens the game, `make test` runs all tests.
# ARGS="..." goes to the program; JOBS=n limits the build. With SANITIZE=1, the tests of what strangers reach stop at
# errors in memory that would show later, or never.

JOBS ?= $(shell nproc)
export CCACHE_SLOPPINESS = pch_defines,time_macros
export CCACHE_DEPEND = 1
# Else it reads the precompiled headers again for each file.
export CCACHE_INODECACHE = 1

# The system's libraries keep some memory to the end.
export ASAN_OPTIONS = detect_leaks=0
TESTS := build/$(if $(SANITIZE),sanitized,test)

.PHONY: play simulate picture test check-includes bench services clean
.PHONY: build-game build-services build-simulate build-fast build-test
.DEFAULT_GOAL := play

play: build-game
	@build/fast/game $(ARGS) || [ $$? = 3 ]  # 3: no display, and it has said so

services: build-services
	@build/fast/services $(ARGS)

# Bots against each other: who wins with what?
simulate: build-simulate
	@build/fast/simulate $(ARGS)

# A template or scene (OF=scenes/…) as a PNG, without a display. Optional: STATE=Locked LANGUAGE=de RATIO=20:9
# OUT=x.png, and AFTER=0.3 to catch a motion.
picture: build-test
	@$(TESTS)/picture $(OF) $(if $(findstring command,$(origin LANGUAGE)),--language $(LANGUAGE)) \
		$(addprefix --state ,$(STATE)) $(addprefix --ratio ,$(RATIO)) $(addprefix --after ,$(AFTER)) \
		$(addprefix --out ,$(OUT))

test: build-test
	@$(if $(ARGS),$(TESTS)/tests --gtest_brief=1 $(ARGS),tools/run-tests $(TESTS)/tests $(JOBS))

# Compiles each file by itself, which finds missing includes. Later calls only check what has changed.
check-includes:
	@tools/build-alone $(TESTS) $(MAKE) --no-print-directory $@-alone

# With AGAINST=COMMIT: what has become slower or faster since then. Call it before you land what touches drawing or
# battles.
bench: build-fast
	@$(if $(AGAINST),tools/compare-benchmarks $(AGAINST) $(filters),build/fast/bench $(filters) && tools/measure-builds)
# Their filters hold | and ().
filters = $(patsubst %,'%',$(ARGS))

# Folders: optimised for players and measurements, quick to rebuild for everything else, and with sanitizers. In each
# builds only one at a time.
build-game build-services build-simulate build-fast:
	@tools/build-alone build/fast $(MAKE) --no-print-directory $@-alone
build-test:
	@tools/build-alone $(TESTS) $(MAKE) --no-print-directory $@-alone

build-game-alone build-services-alone build-simulate-alone: build-%-alone: build/fast/build.ninja
	@tools/build build/fast $* $(JOBS)
build-fast-alone: build/fast/build.ninja  # with the benchmarks, which no player waits for
	@tools/build build/fast bench $(JOBS)
build-test-alone: $(TESTS)/build.ninja
	@tools/build $(TESTS) tests $(JOBS)

check-includes-alone: $(TESTS)/build.ninja
	@tools/build $(TESTS) alone $(JOBS)

# A folder that was moved or copied still names the one where it was configured, and would build the sources there.
moved = $(shell [ "$$(sed -n 's/^CMAKE_HOME_DIRECTORY:INTERNAL=//p' $1/CMakeCache.txt 2>/dev/null)" -ef . ] || \
	echo configure-anew)
.PHONY: configure-anew
# CMake tells on the other stream what is wrong.
configure = tools/install-packages $1 && rm -f $(addprefix $1/,CMakeCache.txt game services simulate tests) && \
	cmake -S . -B $1 -G Ninja > /dev/null

build/fast/build.ninja: CMakeLists.txt tools/packages.txt $(call moved,build/fast)
	@$(call configure,build/fast) -DCMAKE_BUILD_TYPE=Release
$(TESTS)/build.ninja: CMakeLists.txt tools/packages.txt $(call moved,$(TESTS))
	@$(if $(SANITIZE),mkdir -p $(TESTS) build/test/assets && ln -sfn ../test/assets $(TESTS)/assets)  # drawn once
	@$(call configure,$(TESTS)) -DCMAKE_BUILD_TYPE=Debug $(if $(SANITIZE),-DSANITIZE=ON)

clean:
	@rm -rf build
