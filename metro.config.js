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

module.exports = config;
