import { type ConfigPlugin, withGradleProperties, withProjectBuildGradle } from "expo/config-plugins";

const MEMORY = {
  type: "property",
  key: "org.gradle.jvmargs",
  value: "-Xmx4096m -XX:MaxMetaspaceSize=1024m",
} as const;
const KOTLIN = "org.jetbrains.kotlin:kotlin-gradle-plugin";

/** The template's memory runs out as a release is checked, and its Kotlin heeds no "kotlinVersion". */
export const withRoomyGradle: ConfigPlugin = (plain) => {
  const roomy = withGradleProperties(plain, (mod) => {
    mod.modResults = mod.modResults.filter((item) => item.type !== "property" || item.key !== MEMORY.key);
    mod.modResults.push(MEMORY);
    return mod;
  });
  return withProjectBuildGradle(roomy, (mod) => {
    mod.modResults.contents = mod.modResults.contents.replace(
      `classpath('${KOTLIN}')`,
      `classpath(['${KOTLIN}', findProperty('android.kotlinVersion')].findAll().join(':'))`,
    );
    return mod;
  });
};
