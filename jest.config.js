module.exports = {
  preset: "jest-expo/android",
  setupFiles: ["./jest.setup.js"],
  moduleNameMapper: {
    "^@/(.*)$": "<rootDir>/$1",
    // The push library names a file here that only Metro replaces by the phone's.
    "^(@react-native-firebase/app/.*/internal/nativeModule)$": "$1.android",
  },
  testMatch: ["**/*.test.ts", "**/*.test.tsx"],
  testPathIgnorePatterns: ["/node_modules/", "/dist/", "/android/", "/e2e/"],
  transformIgnorePatterns: [
    "/node_modules/(?!(.pnpm|react-native|@react-native|@react-native-community|expo|@expo|@expo-google-fonts|react-navigation|@react-navigation|standard-navigation|@legendapp|eventsource-parser)[^/]*)",
  ],
  testTimeout: 15_000,
};
