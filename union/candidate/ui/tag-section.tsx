import { StyleSheet, Text, View } from "react-native";

import { fonts } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";

type Props = { title: string; tags: readonly string[] };

/** Takes no room without tags. */
export function TagSection({ title, tags }: Props) {
  const { colors } = useTheme();
  if (tags.length === 0) return null;
  return (
    <View style={styles.section}>
      <Text role="heading" style={[styles.title, { color: colors.text0 }]}>
        {title}
      </Text>
      <TagRow tags={tags} />
    </View>
  );
}

/** Short facts to read; none of them can be pressed. */
export function TagRow({ tags }: { tags: readonly string[] }) {
  const { colors } = useTheme();
  if (tags.length === 0) return null;
  return (
    <View style={styles.tags}>
      {tags.map((tag, index) => (
        <View
          key={index}
          style={[styles.tag, { backgroundColor: colors.bg1, borderColor: colors.glassBorder }]}
        >
          <Text style={[styles.text, { color: colors.text1 }]}>{tag}</Text>
        </View>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  section: { gap: 8 },
  title: { fontFamily: fonts.bodyBold, fontSize: 15, lineHeight: 21 },
  tags: { flexDirection: "row", flexWrap: "wrap", gap: 8 },
  tag: { maxWidth: "100%", paddingHorizontal: 12, paddingVertical: 5, borderWidth: 1, borderRadius: 999 },
  text: { fontFamily: fonts.bodyMedium, fontSize: 13, lineHeight: 18 },
});
