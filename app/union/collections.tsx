import { router, Stack } from "expo-router";
import { ScrollView, StyleSheet, Text, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";

import { LinkCard } from "@/shell/ui/link-card";
import { fonts } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";
import { UNION_COLLECTIONS, type UnionCollection } from "@/union/feed/collections";
import { ListLead } from "@/union/lists/ui/list-lead";
import { UnionNav } from "@/union/ui/union-nav";
import { useIncomingPending } from "@/union/use-incoming-pending";
import { useUnionApi } from "@/union/use-union-api";

export default function UnionCollectionsScreen() {
  const { bottom } = useSafeAreaInsets();
  const incomingPending = useIncomingPending(useUnionApi());
  const open = ({ key }: UnionCollection) =>
    router.push({ pathname: "/union/recommendations", params: { collection: key } });
  return (
    <>
      <Stack.Screen options={{ headerShown: true, title: "Подборки" }} />
      <ScrollView contentContainerStyle={[styles.content, { paddingBottom: bottom + 24 }]}>
        <UnionNav active="collections" incomingPending={incomingPending} />
        <View style={styles.list}>
          <ListLead>
            Готовые наборы фильтров — быстрый способ посмотреть анкеты под конкретный запрос.
          </ListLead>
          {UNION_COLLECTIONS.map((collection) => (
            <CollectionCard key={collection.key} collection={collection} onPress={() => open(collection)} />
          ))}
        </View>
      </ScrollView>
    </>
  );
}

type CardProps = { collection: UnionCollection; onPress: () => void };

function CollectionCard({ collection: { title, description }, onPress }: CardProps) {
  const { colors } = useTheme();
  return (
    <LinkCard label={`${title}. ${description}`} onPress={onPress}>
      <Text maxFontSizeMultiplier={1.5} style={[styles.title, { color: colors.text0 }]}>
        {title}
      </Text>
      <Text style={[styles.description, { color: colors.text1 }]}>{description}</Text>
    </LinkCard>
  );
}

const styles = StyleSheet.create({
  content: { gap: 4 },
  list: { gap: 12, paddingHorizontal: 16 },
  title: { fontFamily: fonts.displayMedium, fontSize: 15, lineHeight: 22 },
  description: { marginTop: 2, fontFamily: fonts.body, fontSize: 13, lineHeight: 18 },
});
