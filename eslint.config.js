const { defineConfig, globalIgnores } = require("eslint/config");
const expo = require("eslint-config-expo/flat");

const features = [
  "chat",
  "calls",
  "group-calls",
  "media",
  "people",
  "services",
  "account",
  "union",
  "wellness",
  "blog",
  "astro",
  "self-update",
];
const tools = ["demo-portal", "e2e", "phone-run", "bench", "scripts"];
const appFolders = ["app", "root", ...features, "shell", "contracts", "platform"];
const entries = ["index.ts", "first-screens.ts", "first-screens.web.ts"];
const under = (...folders) => folders.map((folder) => `./${folder}`);
const rules = features.flatMap((folder) => [`./${folder}/*.*`, `./${folder}/**/!(ui)/*.*`]);
const drawing = features.map((folder) => `./${folder}/**/ui/*.*`);

/** Imports go down only: app → root → features, their ui/ first → shell → contracts, platform. */
const floors = [
  {
    target: under("platform", "contracts"),
    from: under("app", "root", ...features, "shell"),
    message: "platform/ and contracts/ are the lowest floor: move what is needed down.",
  },
  { target: under("contracts"), from: under("platform"), message: "contracts/ holds pure code only." },
  {
    target: under(...appFolders),
    from: under("contracts/catalogue.ts"),
    message: "It reads all of contracts/: name the file that is needed.",
  },
  {
    target: under("shell"),
    from: under("app", "root", ...features),
    message: "shell/ stands below the features: move what is needed down.",
  },
  { target: rules, from: drawing, message: "Rules and state draw nothing: screens and ui/ import them." },
  { target: under(...features), from: under("app", "root"), message: "Features stand below the screens." },
  {
    target: under(...appFolders, ...entries),
    from: under(...tools),
    message: "Tools are no part of the app.",
  },
  {
    target: ["./demo-portal", "./phone-run", "./bench", "./scripts", "./e2e/*.ts"],
    from: [...under("app", "root", "platform", "shell/ui").map((folder) => `${folder}/**`), ...drawing],
    message: "Tools run in Node: import records, rules and contracts only.",
  },
  {
    target: under("e2e/kit-gallery/app"),
    from: [...under("app", ...features).map((folder) => `${folder}/**`), "./root/!(font-faces).*"],
    message: "The gallery is built without it: shoot.ts beside it names what it has.",
  },
];

/** What may be imported above platform/: drawing, and packages that are plain JavaScript. */
const uiToolkit = [
  "react",
  "react-native",
  "expo-router",
  "react-native-svg",
  "react-native-reanimated",
  "react-native-worklets",
  "react-native-gesture-handler",
  "react-native-safe-area-context",
  "@legendapp/list",
  "eventsource-parser",
  "valibot",
];
const testKit = ["@testing-library/react-native", "react-test-renderer", "node:.+"];
const onlyPackages = (names) => ({
  regex: `^(?!\\.|@/|(${names.join("|")})(/|$))`,
  message: "Device facilities come from a module in platform/.",
});
const withPlatformModule = {
  name: "react-native",
  importNames: [
    "AccessibilityInfo",
    "AppState",
    "BackHandler",
    "Clipboard",
    "Linking",
    "NativeModules",
    "PermissionsAndroid",
    "Platform",
    "RefreshControl",
    "Share",
    "ToastAndroid",
    "Vibration",
  ],
  message: "It differs in the browser: use its module in platform/.",
};
const withOwnAlerts = {
  name: "react-native",
  importNames: ["Alert"],
  message: "Alerts come one after the other: use showAlert in shell/alert.",
};
const withPressArea = {
  name: "react-native",
  importNames: ["Pressable", "TouchableHighlight", "TouchableOpacity", "TouchableWithoutFeedback"],
  message: "A double press would hit it: use Touchable or PressArea in shell/ui/.",
};

const withTextField = {
  name: "react-native",
  importNames: ["TextInput"],
  allowTypeImports: true,
  message: "Who types there means the next press: use TextField in shell/ui/.",
};

const { "no-cycle": noCycle } = require("eslint-plugin-import").rules;
/** `npm run lint` finds circles with a faster tool, except those that `import()` closes. */
const noLateCycle = {
  ...noCycle,
  create: (context) => (/(?<!typeof )import\(/.test(context.sourceCode.text) ? noCycle.create(context) : {}),
};

module.exports = defineConfig([
  globalIgnores(["dist/", "android/", ".expo/", ".cache/", "expo-env.d.ts"]),
  expo,
  {
    linterOptions: { reportUnusedDisableDirectives: "error" },
    plugins: { late: { rules: { "no-cycle": noLateCycle } } },
    rules: {
      "import/no-restricted-paths": ["error", { zones: floors, basePath: __dirname }],
      "late/no-cycle": ["error", { ignoreExternal: true }],
      // The type check answers these, faster.
      "import/export": "off",
      "import/namespace": "off",
      "import/no-named-as-default": "off",
      "import/no-named-as-default-member": "off",
      "import/no-unresolved": "off",
    },
  },
  {
    files: ["**/*.ts", "**/*.tsx"],
    languageOptions: { parserOptions: { projectService: true, tsconfigRootDir: __dirname } },
    rules: {
      "@typescript-eslint/no-explicit-any": "error",
      "@typescript-eslint/no-floating-promises": [
        "error",
        {
          allowForKnownSafeCalls: [
            { from: "package", name: ["after", "before", "test"], package: "node:test" },
          ],
        },
      ],
      "@typescript-eslint/no-misused-promises": [
        "error",
        { checksVoidReturn: { arguments: false, attributes: false, properties: false } },
      ],
      "@typescript-eslint/no-non-null-assertion": "error",
      "@typescript-eslint/no-restricted-imports": ["error", { paths: [withTextField] }],
    },
  },
  {
    files: appFolders.map((folder) => `${folder}/**`).concat(entries),
    ignores: ["platform/**"],
    rules: {
      "no-restricted-imports": [
        "error",
        { paths: [withPlatformModule, withOwnAlerts, withPressArea], patterns: [onlyPackages(uiToolkit)] },
      ],
    },
  },
  {
    files: ["**/*.test.ts", "**/*.test.tsx", "jest.setup.js"],
    ignores: ["platform/**"],
    languageOptions: { globals: { jest: "readonly" } },
    rules: {
      "@typescript-eslint/no-require-imports": "off",
      "no-restricted-imports": ["error", { patterns: [onlyPackages([...uiToolkit, ...testKit])] }],
    },
  },
  {
    // What runs in Node sees the whole environment; only the app gets its variables written in.
    files: ["app.config.ts", ...tools.map((folder) => `${folder}/**`)],
    rules: { "expo/no-env-var-destructuring": "off", "expo/no-dynamic-env-var": "off" },
  },
  {
    files: ["*.js", "scripts/*.js"],
    languageOptions: { globals: { __dirname: "readonly", Buffer: "readonly" } },
  },
]);
