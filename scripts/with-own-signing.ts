import { type ConfigPlugin, withAppBuildGradle } from "expo/config-plugins";

/** Gradle signs with the key that these properties name. Without one of them it takes the template's, in silence. */
const SIGNING = ["store.file", "store.password", "key.alias", "key.password"].map(
  (name) => `android.injected.signing.${name}`,
);

const CHECK = `
def missingSigning = [${SIGNING.map((name) => `'${name}'`).join(", ")}].findAll { !findProperty(it) }
tasks.matching { it.name == 'preReleaseBuild' }.configureEach {
    doFirst {
        if (missingSigning) {
            throw new GradleException("A release needs your own signing key. Missing in ~/.gradle/gradle.properties: " + missingSigning.join(', '))
        }
    }
}
`;

/** A release signed with the public key of the template could be replaced by anybody's update. */
export const withOwnSigning: ConfigPlugin = (plain) =>
  withAppBuildGradle(plain, (mod) => {
    // The folder may be there from an earlier time.
    if (!mod.modResults.contents.includes(CHECK)) mod.modResults.contents += CHECK;
    return mod;
  });
