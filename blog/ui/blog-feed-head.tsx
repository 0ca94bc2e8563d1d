/*
 * Introduces the feed with a few words and a button that opens the form of a new post. While the
 * feed is switched off for the chats, a card below offers to switch it on.
 */
import { StyleSheet, Text } from "react-native";

import { openBlogComposer } from "../blog-navigation";

import { homeSectionsStore, useHomeSections } from "@/chat/home-sections";
import { Button } from "@/shell/ui/button";
import { Card } from "@/shell/ui/card";
import { PrimaryButton } from "@/shell/ui/primary-button";
import { fonts } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";

export function BlogFeedHead() {
  const { colors } = useTheme();
  // The card needs no state of its own: its button sets this same `blog` section to true, and once
  // the hook reports that, the card is gone. The press doesn't wait for the setting to be stored.
  const { blog: isInChats } = useHomeSections();
  return (
    <>
      <Text style={[styles.text, { color: colors.text1 }]}>
        Что происходит у людей портала. Здесь и все прошлые посты — те, что уже ушли из свежей ленты.
      </Text>
      <PrimaryButton label="Написать пост" hint="Открывает форму нового поста" onPress={openBlogComposer} />
      {isInChats ? null : (
        <Card style={styles.offer}>
          <Text style={[styles.text, { color: colors.text1 }]}>
            В «Чатах» лента не показывается. Её включает галочка в «Настройках» — или эта кнопка.
          </Text>
          <Button
            label="Показывать"
            spokenLabel="Показывать ленту в «Чатах»"
            onPress={() => void homeSectionsStore.set("blog", true)}
          />
        </Card>
      )}
    </>
  );
}

const styles = StyleSheet.create({
  text: { fontFamily: fonts.body, fontSize: 14, lineHeight: 20 },
  offer: { gap: 12 },
});
