import { useState } from "react";
import { Pressable, StyleSheet, Text, View } from "react-native";

import type { Service } from "@/services/catalogue";
import { isPinned, pinnableServices, QUICK_PIN_LIMIT } from "@/services/quick-pins";
import { quickPinsStore, useQuickPins, type QuickPinsStore } from "@/services/quick-pins-store";
import { fonts, hitTarget, pressedStyle, radius, ripple } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";

type Props = { services: readonly Service[]; store?: QuickPinsStore };

/** Chooses the services of the quick bar and their order. */
export function QuickPinSettings({ services, store = quickPinsStore }: Props) {
  const { colors } = useTheme();
  const pins = useQuickPins(store);
  const [unfolded, setUnfolded] = useState(false);
  const [notice, setNotice] = useState<string | null>(null);

  const pinnable = pinnableServices(services);
  const pinned = pins.flatMap(({ slug }) => pinnable.find((service) => service.slug === slug) ?? []);
  const free = pinnable.filter(({ slug }) => !isPinned(pins, slug));
  const full = pins.length >= QUICK_PIN_LIMIT;

  const fold = () => {
    setUnfolded(!unfolded);
    setNotice(null);
  };
  const toggle = async (service: Service) => {
    const outcome = await store.toggle(service);
    setNotice(
      outcome === "full"
        ? `Сверху помещается ${QUICK_PIN_LIMIT} сервисов. Открепите один, чтобы закрепить «${service.name}».`
        : null,
    );
  };

  return (
    <View style={[styles.card, { backgroundColor: colors.glass, borderColor: colors.glassBorder }]}>
      <View style={styles.head}>
        <View style={styles.heading}>
          <Text role="heading" style={[styles.title, { color: colors.text0 }]}>
            Быстрый доступ
          </Text>
          <Text
            style={[styles.count, { color: colors.text1 }]}
          >{`${pins.length} из ${QUICK_PIN_LIMIT}`}</Text>
        </View>
        <Pressable
          role="button"
          aria-label={unfolded ? "Готово" : "Настроить быстрый доступ"}
          aria-expanded={unfolded}
          onPress={fold}
          android_ripple={ripple(colors.glassBorder)}
          style={({ pressed }) => [styles.fold, { borderColor: colors.glassBorder }, pressedStyle(pressed)]}
        >
          <Text style={[styles.foldText, { color: colors.text0 }]}>{unfolded ? "Готово" : "Настроить"}</Text>
        </Pressable>
      </View>
      <Text style={[styles.line, { color: colors.text1 }]}>
        {pins.length === 0
          ? `Закрепите до ${QUICK_PIN_LIMIT} сервисов — они встанут полосой сверху на всех вкладках.`
          : "Полоса сверху на всех вкладках. В переписке, звонке и сканере её нет — там место занято делом."}
      </Text>
      {notice !== null ? (
        <Text role="alert" accessibilityLiveRegion="polite" style={[styles.notice, { color: colors.text0 }]}>
          {notice}
        </Text>
      ) : null}
      {unfolded ? (
        <View>
          {pinned.map((service, index) => (
            <View key={service.slug} style={styles.row}>
              <PinSwitch service={service} pinned onPress={() => toggle(service)} />
              <Arrow
                glyph="↑"
                label={`Раньше: ${service.name}`}
                disabled={index === 0}
                onPress={() => store.move(service.slug, -1)}
              />
              <Arrow
                glyph="↓"
                label={`Позже: ${service.name}`}
                disabled={index === pinned.length - 1}
                onPress={() => store.move(service.slug, 1)}
              />
            </View>
          ))}
          {free.map((service) => (
            <View key={service.slug} style={styles.row}>
              <PinSwitch service={service} pinned={false} blocked={full} onPress={() => toggle(service)} />
            </View>
          ))}
          {pinnable.length === 0 ? (
            <Text style={[styles.line, { color: colors.text1 }]}>Закрепить пока нечего.</Text>
          ) : null}
        </View>
      ) : null}
    </View>
  );
}

type PinSwitchProps = { service: Service; pinned: boolean; blocked?: boolean; onPress: () => void };

function PinSwitch({ service, pinned, blocked = false, onPress }: PinSwitchProps) {
  const { colors } = useTheme();
  const box = pinned
    ? { backgroundColor: colors.magenta, borderColor: colors.magenta }
    : { borderColor: colors.text1 };
  return (
    <Pressable
      role="switch"
      aria-checked={pinned}
      aria-label={`Закрепить сверху: ${service.name}`}
      accessibilityHint={blocked ? "Панель заполнена — сначала открепите другой сервис" : undefined}
      onPress={onPress}
      android_ripple={ripple(colors.glassBorder)}
      style={({ pressed }) => [styles.switch, pressedStyle(pressed)]}
    >
      <View style={[styles.box, box]}>
        {pinned ? (
          <Text allowFontScaling={false} style={[styles.tick, { color: colors.onAccent }]}>
            ✓
          </Text>
        ) : null}
      </View>
      <Text numberOfLines={1} style={[styles.name, { color: blocked ? colors.text1 : colors.text0 }]}>
        {service.name}
      </Text>
    </Pressable>
  );
}

type ArrowProps = { glyph: string; label: string; disabled: boolean; onPress: () => void };

export function Arrow({ glyph, label, disabled, onPress }: ArrowProps) {
  const { colors } = useTheme();
  return (
    <Pressable
      role="button"
      aria-label={label}
      aria-disabled={disabled}
      disabled={disabled}
      onPress={onPress}
      android_ripple={ripple(colors.glassBorder, true)}
      style={({ pressed }) => [styles.arrow, disabled && styles.disabled, pressedStyle(pressed)]}
    >
      <Text style={[styles.glyph, { color: colors.text0 }]}>{glyph}</Text>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  card: { gap: 8, padding: 16, borderWidth: 1, borderRadius: radius.md },
  head: { flexDirection: "row", alignItems: "center", gap: 12 },
  heading: { flex: 1, gap: 2 },
  title: { fontFamily: fonts.bodyBold, fontSize: 16, lineHeight: 21 },
  count: { fontFamily: fonts.bodySemiBold, fontSize: 12, lineHeight: 16 },
  fold: {
    alignItems: "center",
    justifyContent: "center",
    minWidth: hitTarget,
    minHeight: hitTarget,
    paddingHorizontal: 14,
    borderWidth: 1,
    borderRadius: radius.sm,
    overflow: "hidden",
  },
  foldText: { fontFamily: fonts.bodySemiBold, fontSize: 14 },
  line: { fontFamily: fonts.body, fontSize: 13, lineHeight: 18 },
  notice: { fontFamily: fonts.bodySemiBold, fontSize: 13, lineHeight: 18 },
  row: { flexDirection: "row", alignItems: "center" },
  switch: { flex: 1, flexDirection: "row", alignItems: "center", gap: 12, minHeight: hitTarget },
  box: {
    alignItems: "center",
    justifyContent: "center",
    width: 22,
    height: 22,
    borderWidth: 2,
    borderRadius: 6,
  },
  tick: { fontFamily: fonts.bodyBold, fontSize: 13, lineHeight: 17 },
  name: { flex: 1, fontFamily: fonts.body, fontSize: 15, lineHeight: 20 },
  arrow: { alignItems: "center", justifyContent: "center", minWidth: hitTarget, minHeight: hitTarget },
  glyph: { fontFamily: fonts.bodyBold, fontSize: 18 },
  disabled: { opacity: 0.35 },
});
