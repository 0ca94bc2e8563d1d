/**
 * In the browser a module is read when a name of it is first used: the first screen needs few of them. React is needed
 * at once, and asking for it again at each use would slow down all that is drawn.
 */
const isReact = (name) => /^(react|react-dom|scheduler|@babel\/runtime)(\/|$)/.test(name);
const web = { disableImportExportTransform: false, lazyImports: (name) => !isReact(name) };

module.exports = function (api) {
  api.cache(true);
  return { presets: [["babel-preset-expo", { web }]] };
};
