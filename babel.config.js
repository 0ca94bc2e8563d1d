/** In the browser a module is read when a name of it is first used: the first screen needs few of them. */
const web = { disableImportExportTransform: false, lazyImports: () => true };

module.exports = function (api) {
  api.cache(true);
  return { presets: [["babel-preset-expo", { web }]] };
};
