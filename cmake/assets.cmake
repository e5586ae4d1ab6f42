# Pictures, sounds and music are rendered from their sources in assets/ into the build folder.
add_custom_target(assets)
