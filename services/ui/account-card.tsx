import { StyleSheet, Text, View } from "react-native";

import { SignOutButton } from "@/account/ui/sign-out-button";
import { useSession } from "@/shell/session/session-context";
import { Card } from "@/shell/ui/card";
import { fonts } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";

/** Who is signed in, with the way out. */
export function AccountCard() {
  const { colors } = useTheme();
  const { user } = useSession();
  return (
    <Card style={styles.card}>
      <View style={styles.member}>
        <Text numberOfLines={1} style={[styles.name, { color: colors.text0 }]}>
          {user?.displayName || "Аккаунт"}
        </Text>
        {user?.email ? (
          <Text numberOfLines={1} style={[styles.email, { color: colors.text1 }]}>
            {user.email}
          </Text>
        ) : null}
      </View>
      <SignOutButton />
    </Card>
  );
}

const styles = StyleSheet.create({
  card: { flexDirection: "row", alignItems: "center", gap: 12 },
  member: { flex: 1, gap: 2 },
  name: { fontFamily: fonts.bodyBold, fontSize: 16, lineHeight: 21 },
  email: { fontFamily: fonts.body, fontSize: 13, lineHeight: 18 },
});
