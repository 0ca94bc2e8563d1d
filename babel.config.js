/**
 * A module is read when a name of it is first used: the first screen needs few of them. What has to run before that
 * is imported without a name, as in `index.ts`. React is needed at once, and asking for it again at each use would
 * slow down all that is drawn. Tests and the development build read modules at once.
 */
const isReact = (name) => /^(react|react-dom|scheduler|@babel\/runtime)(\/|$)/.test(name);
const lazy = { disableImportExportTransform: false, lazyImports: (name) => !isReact(name) };
const isProduction = process.env.NODE_ENV === "production";

module.exports = function (api) {
  api.cache(true);
  return { presets: [["babel-preset-expo", isProduction ? lazy : {}]] };
};
