module.exports = {
  preset: "jest-expo/android",
  setupFiles: ["./jest.setup.js"],
  moduleNameMapper: {
    "^@/(.*)$": "<rootDir>/$1",
    // The push library names a file here that only Metro replaces by the phone's.
    "^(@react-native-firebase/app/.*/internal/nativeModule)$": "$1.android",
  },
  testMatch: ["**/*.test.ts", "**/*.test.tsx"],
  transformIgnorePatterns: [
    "/node_modules/(?!(react-native|@react-native|expo|@expo|standard-navigation|@legendapp|eventsource-parser)[^/]*)",
  ],
  testTimeout: 15_000,
};
