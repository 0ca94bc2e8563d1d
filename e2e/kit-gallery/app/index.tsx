import { useState, type PropsWithChildren } from "react";
import { StyleSheet, Text, View } from "react-native";

import { showAlert } from "@/shell/alert";
import { BottomSheet, SheetRow } from "@/shell/ui/bottom-sheet";
import { Card } from "@/shell/ui/card";
import { ChatAvatar } from "@/shell/ui/chat-avatar";
import { CheckMark } from "@/shell/ui/check-mark";
import { ConfirmDialog } from "@/shell/ui/confirm-dialog";
import { InlineError } from "@/shell/ui/inline-error";
import { LineIcon } from "@/shell/ui/line-icon";
import { LinkRow } from "@/shell/ui/link-row";
import { LoadError } from "@/shell/ui/load-error";
import { OptionChips } from "@/shell/ui/option-chips";
import { PrimaryButton } from "@/shell/ui/primary-button";
import { RetryButton } from "@/shell/ui/retry-button";
import { RoundButton } from "@/shell/ui/round-button";
import { Screen } from "@/shell/ui/screen";
import {
  ChatListSkeleton,
  CommunityListSkeleton,
  DiscoverListSkeleton,
  MessagesSkeleton,
  PersonCardSkeleton,
  RequestCardSkeleton,
  ServiceGridSkeleton,
} from "@/shell/ui/skeletons";
import { TabIcon } from "@/shell/ui/tab-icon";
import { TextField } from "@/shell/ui/text-field";
import { fonts, radius } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";
import { PhotoVerifiedBadge, VerifiedBadge, VerifiedDot } from "@/shell/ui/verification-badges";
import { WebPortalButton } from "@/shell/ui/web-portal-button";

const PICTURE = `data:image/svg+xml,${encodeURIComponent(
  '<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 8 8"><path fill="#f6b26b" d="M0 0h8v8H0z"/><circle cx="4" cy="3" r="1.6" fill="#783f04"/><path fill="#783f04" d="M1 8a3 3 0 0 1 6 0z"/></svg>',
)}`;
const LONG_ERROR =
  "Не удалось загрузить беседы: сервер временно недоступен. Проверьте интернет и попробуйте ещё раз через несколько минут.";
const nothing = () => undefined;

/** Every part of the kit in every state, with the longest texts. */
export default function KitGallery() {
  return (
    <Screen
      title="Служба поддержки и объявления"
      subtitle="Заголовок и подзаголовок длиннее строки: они переносятся и не выталкивают значок за край экрана."
      headerAction={<WebPortalButton variant="emblem" />}
      onTitleLongPress={() => showAlert({ title: "Долгое нажатие на заголовок" })}
    >
      <Controls />
      <Avatars />
      <Badges />
      <Rows />
      <Dialogs />
      <Skeletons />
    </Screen>
  );
}

function Sample({ name, children }: PropsWithChildren<{ name: string }>) {
  const { colors } = useTheme();
  return (
    <View testID={`kit-${name}`} style={[styles.sample, { backgroundColor: colors.bg0 }]}>
      <Text style={[styles.caption, { color: colors.text2 }]}>{name}</Text>
      {children}
    </View>
  );
}

function Controls() {
  const [stage, setStage] = useState("seeker");
  return (
    <Sample name="controls">
      <View style={styles.corner}>
        <WebPortalButton />
      </View>
      <InlineError message="Нет связи с сервером." />
      <InlineError message={LONG_ERROR} />
      <RetryButton onPress={nothing} />
      <RetryButton onPress={nothing} busy />
      <View style={styles.row}>
        <RetryButton onPress={nothing} label="Показать ещё" />
        <RetryButton onPress={nothing} label="Назад" busy />
      </View>
      <PrimaryButton label="Сохранить" onPress={nothing} />
      <PrimaryButton label="Сохранить" onPress={nothing} busy />
      <PrimaryButton label="Отправить запрос на вступление в общину" onPress={nothing} disabled />
      <PrimaryButton label="Написать" onPress={nothing} tone="mint" />
      <TextField aria-label="Имя" placeholder="Как вас зовут" />
      <TextField aria-label="Город" defaultValue="Санкт-Петербург" invalid />
      <TextField aria-label="О себе" multiline defaultValue={LONG_ERROR} />
      <OptionChips
        label="Где вы на пути"
        value={stage}
        onChange={setStage}
        options={[
          { value: "seeker", label: "Ищу" },
          { value: "practitioner", label: "Практикую" },
          { value: "yogi", label: "Только начинаю интересоваться и хотел бы узнать об этом намного больше" },
          { value: "devotee", label: "Недоступно", disabled: true },
        ]}
      />
      <OptionChips
        label="Всё закрыто"
        value="a"
        onChange={nothing}
        disabled
        options={[
          { value: "a", label: "Группа" },
          { value: "b", label: "Канал" },
        ]}
      />
    </Sample>
  );
}

function Avatars() {
  return (
    <Sample name="avatars">
      <View style={styles.row}>
        <ChatAvatar id="a" name="анна" />
        <ChatAvatar id="" name="Борис" online />
        <ChatAvatar id="c" name="Вера" round />
        <ChatAvatar id="d" />
        <ChatAvatar id="e" name="Picture" uri={PICTURE} online />
      </View>
      <View style={styles.row}>
        {[1, 2, 3, 12].map((total) => (
          <ChatAvatar
            key={total}
            id={`r${total}`}
            name="Щукина"
            ring={{ total, unseen: Math.floor(total / 2) }}
          />
        ))}
        <ChatAvatar id="ring" name="Мария" uri={PICTURE} ring={{ total: 1, unseen: 1 }} online />
      </View>
      <View style={styles.row}>
        {[30, 44, 45, 400].map((total) => (
          <ChatAvatar key={total} id={`m${total}`} name="Юрий" ring={{ total, unseen: 9 }} />
        ))}
        <ChatAvatar id="all" name="Яна" ring={{ total: 5, unseen: 9 }} online />
      </View>
      <View style={styles.row}>
        <ChatAvatar id="big" name="Ольга" size={96} ring={{ total: 4, unseen: 3 }} />
        <ChatAvatar id="f" name="Ждан" size={72} />
        <ChatAvatar id="small" name="Фёдор" size={32} />
      </View>
    </Sample>
  );
}

function Badges() {
  const { colors } = useTheme();
  return (
    <Sample name="badges">
      <View style={styles.row}>
        <VerifiedBadge />
        <PhotoVerifiedBadge />
        <VerifiedBadge variant="dot" />
        <PhotoVerifiedBadge variant="dot" />
        <VerifiedDot label="Община подтверждена администрацией" />
        <VerifiedDot label="" decorative />
      </View>
      <View style={styles.row}>
        {["chats", "calls", "services", "people", "communities", "unknown"].map((name, index) => (
          <TabIcon key={name} name={name} color={index === 0 ? colors.magenta : colors.text2} />
        ))}
      </View>
      <View style={styles.row}>
        {["chats", "calls", "services", "people", "communities"].map((name) => (
          <TabIcon key={name} name={name} color={colors.text0} size={56} />
        ))}
      </View>
    </Sample>
  );
}

function Rows() {
  const { colors } = useTheme();
  return (
    <Sample name="rows">
      <LinkRow label="Запросов на переписку: 3" onPress={nothing} />
      <LoadError message={LONG_ERROR} retrying={false} onRetry={nothing} />
      <Card style={styles.row}>
        <CheckMark checked outline={colors.text1} />
        <CheckMark checked={false} outline={colors.text1} />
        <RoundButton aria-label="Вложение">
          <LineIcon path="M12 5v14M5 12h14" color={colors.text0} />
        </RoundButton>
        <RoundButton aria-label="Недоступно" faded>
          <LineIcon path="M12 5v14M5 12h14" color={colors.text0} />
        </RoundButton>
        <RoundButton aria-label="Отправить" filled>
          <LineIcon path="M5 12.5l4.5 4.5L19 7.5" color={colors.onMint} />
        </RoundButton>
      </Card>
    </Sample>
  );
}

function Dialogs() {
  const [open, setOpen] = useState<"ask" | "delete" | "busy" | "menu" | null>(null);
  const close = () => setOpen(null);
  return (
    <Sample name="dialogs">
      <RetryButton label="Вопрос" onPress={() => setOpen("ask")} />
      <RetryButton label="Удаление" onPress={() => setOpen("delete")} />
      <RetryButton label="Удаление идёт" onPress={() => setOpen("busy")} />
      <RetryButton
        label="Сообщение"
        onPress={() =>
          showAlert({ title: "Не получилось", message: "Реакция не поставилась, попробуйте ещё раз" })
        }
      />
      <RetryButton
        label="Три ответа"
        onPress={() =>
          showAlert({
            title: "Удалить сообщение?",
            buttons: [
              { text: "Отмена", style: "cancel" },
              { text: "Удалить у меня" },
              { text: "Удалить у всех участников беседы", style: "destructive" },
            ],
          })
        }
      />
      <RetryButton label="Меню" onPress={() => setOpen("menu")} />
      <ConfirmDialog
        visible={open === "ask"}
        title="Вступить в «Чтения по четвергам»?"
        message="Участники группы увидят, что вы вступили."
        confirmLabel="Вступить"
        onConfirm={close}
        onCancel={close}
      />
      <ConfirmDialog
        visible={open === "delete" || open === "busy"}
        title="Удалить общину «Общество друзей ведической культуры Санкт-Петербурга и области»?"
        message="Беседы, объявления и файлы общины пропадут у всех участников. Вернуть их не сможет никто, даже администрация портала."
        confirmLabel="Удалить навсегда"
        destructive
        busy={open === "busy"}
        onConfirm={close}
        onCancel={close}
      />
      <BottomSheet visible={open === "menu"} label="Действия с сообщением" onClose={close}>
        <SheetRow label="Ответить" onPress={close} />
        <SheetRow label="Переслать в беседу «Общество друзей ведической культуры»" onPress={close} />
        <SheetRow label="Удалить" destructive onPress={close} />
      </BottomSheet>
    </Sample>
  );
}

function Skeletons() {
  const { colors } = useTheme();
  return (
    <>
      <Sample name="skeleton-lists">
        <ChatListSkeleton />
        <ChatListSkeleton inset={false} />
        <CommunityListSkeleton />
        <DiscoverListSkeleton />
      </Sample>
      <Sample name="skeleton-cards">
        <View style={[styles.room, { borderColor: colors.glassBorder }]}>
          <MessagesSkeleton />
        </View>
        <PersonCardSkeleton />
        <RequestCardSkeleton />
        <ServiceGridSkeleton />
      </Sample>
    </>
  );
}

const styles = StyleSheet.create({
  sample: { gap: 16, marginHorizontal: -16, paddingHorizontal: 16, paddingVertical: 12 },
  caption: { fontFamily: fonts.mono, fontSize: 12, lineHeight: 16 },
  row: { flexDirection: "row", alignItems: "center", flexWrap: "wrap", gap: 16 },
  corner: { height: 60, zIndex: 1 },
  room: { height: 360, borderWidth: 1, borderRadius: radius.md },
});
