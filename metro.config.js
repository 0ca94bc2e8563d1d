const { getDefaultConfig } = require("expo/metro-config");

const config = getDefaultConfig(__dirname);

/**
 * The browser build's settings are written into the code of one module. Metro knows that module by its source
 * alone, so its cached copy would bring back an earlier build's portal address: it is made anew each time.
 */
const holdsBuildSettings = (code) => /slug\W+talinkora\W/.test(code);
for (const store of config.cacheStores) {
  const get = store.get.bind(store);
  store.get = async (key) => {
    const cached = await get(key);
    const isStale = cached?.output?.some((part) => holdsBuildSettings(part.data.code));
    return isStale ? null : cached;
  };
}

/** What reads barcodes in the browser is a file of the app's own. */
config.resolver.assetExts.push("wasm");

/** Icons for a kind of tab bar that the app doesn't have. Their font alone weighs a megabyte. */
config.resolver.resolveRequest = (context, name, platform) =>
  name.startsWith("@expo-google-fonts/material-symbols")
    ? { type: "empty" }
    : context.resolveRequest(context, name, platform);

/** A module runs when it is first used, also one that was built for Node (see `babel.config.js`). */
config.transformer.getTransformOptions = async (_entries, { dev }) => ({
  transform: { experimentalImportSupport: true, inlineRequires: !dev },
});

module.exports = config;
