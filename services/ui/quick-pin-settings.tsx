import { useEffect, useLayoutEffect, useRef, useState } from "react";
import { StyleSheet, Text, View } from "react-native";

import type { Service } from "../portal-services";
import { isPinned, pinnableServices, QUICK_PIN_LIMIT, type QuickPin } from "../quick-pins";
import { quickPinsStore, useQuickPins, type QuickPinsStore } from "../quick-pins-store";

import { topOnScreen } from "@/platform/place-on-screen";
import { Button } from "@/shell/ui/button";
import { Card } from "@/shell/ui/card";
import { CheckMark } from "@/shell/ui/check-mark";
import { usePage } from "@/shell/ui/scrolling-page";
import { fonts, hitTarget } from "@/shell/ui/theme";
import { Touchable } from "@/shell/ui/touchable";
import { useTheme } from "@/shell/ui/use-theme";

type Props = { services: readonly Service[]; store?: QuickPinsStore };

/** Chooses the services of the quick bar and their order. */
export function QuickPinSettings({ services, store = quickPinsStore }: Props) {
  const { colors } = useTheme();
  const page = usePage();
  const pins = useQuickPins(store);
  const [unfolded, setUnfolded] = useState(false);
  /** Anew after each press, so that what it changed is seen to. */
  const [answer, setAnswer] = useState<{ refused: string | null }>({ refused: null });
  const notice = useRef<Text>(null);

  // A pin goes to the top of the list, and the first one brings the bar: what stands below stays where it is.
  const end = useRef<View>(null);
  const endStood = useRef<number | null>(null);
  const holdEnd = () => {
    endStood.current = topOnScreen(end.current);
  };
  useLayoutEffect(() => {
    if (endStood.current !== null) page.putBack(end.current, endStood.current);
    endStood.current = null;
  }, [pins, answer, page]);
  useEffect(() => {
    if (answer.refused !== null) page.reveal(notice.current);
  }, [answer, page]);

  const fold = () => {
    setUnfolded(!unfolded);
    setAnswer({ refused: null });
  };
  const toggle = async (service: Service) => {
    holdEnd();
    const outcome = await store.toggle(service);
    holdEnd();
    setAnswer({ refused: outcome === "full" ? service.name : null });
  };

  return (
    <Card style={styles.card}>
      <View style={styles.head}>
        <View style={styles.heading}>
          <Text role="heading" style={[styles.title, { color: colors.text0 }]}>
            Быстрый доступ
          </Text>
          <Text
            style={[styles.count, { color: colors.text1 }]}
          >{`${pins.length} из ${QUICK_PIN_LIMIT}`}</Text>
        </View>
        <Button
          label={unfolded ? "Готово" : "Настроить"}
          spokenLabel={unfolded ? "Готово" : "Настроить быстрый доступ"}
          expanded={unfolded}
          onPress={fold}
        />
      </View>
      <Text style={[styles.line, { color: colors.text1 }]}>
        {pins.length === 0
          ? `Закрепите до ${QUICK_PIN_LIMIT} сервисов — они встанут полосой сверху на всех вкладках.`
          : "Полоса сверху на всех вкладках. В переписке, звонке и сканере её нет — там место занято делом."}
      </Text>
      {answer.refused !== null ? (
        <Text
          ref={notice}
          role="alert"
          accessibilityLiveRegion="polite"
          style={[styles.notice, { color: colors.text0 }]}
        >
          {`Сверху помещается ${QUICK_PIN_LIMIT} сервисов. Открепите один, чтобы закрепить «${answer.refused}».`}
        </Text>
      ) : null}
      {unfolded ? <PinList pins={pins} services={services} store={store} onToggle={toggle} /> : null}
      <View ref={end} />
    </Card>
  );
}

type PinListProps = Required<Props> & {
  pins: readonly QuickPin[];
  onToggle: (service: Service) => void;
};

/** The pinned services in their order, then those that can still be pinned. */
function PinList({ pins, services, store, onToggle }: PinListProps) {
  const { colors } = useTheme();
  const pinnable = pinnableServices(services);
  if (pinnable.length === 0) {
    return <Text style={[styles.line, { color: colors.text1 }]}>Закрепить пока нечего.</Text>;
  }
  const pinned = pins.flatMap(({ slug }) => pinnable.find((service) => service.slug === slug) ?? []);
  const free = pinnable.filter(({ slug }) => !isPinned(pins, slug));
  const full = pins.length >= QUICK_PIN_LIMIT;
  return (
    <View>
      {pinned.map((service, index) => (
        <View key={service.id} style={styles.row}>
          <PinSwitch service={service} pinned onPress={() => onToggle(service)} />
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
        <View key={service.id} style={styles.row}>
          <PinSwitch service={service} pinned={false} blocked={full} onPress={() => onToggle(service)} />
        </View>
      ))}
    </View>
  );
}

type PinSwitchProps = { service: Service; pinned: boolean; blocked?: boolean; onPress: () => void };

function PinSwitch({ service, pinned, blocked = false, onPress }: PinSwitchProps) {
  const { colors } = useTheme();
  return (
    <Touchable
      role="switch"
      aria-checked={pinned}
      aria-label={`Закрепить сверху: ${service.name}`}
      accessibilityHint={blocked ? "Панель заполнена — сначала открепите другой сервис" : undefined}
      onPress={onPress}
      style={styles.switch}
    >
      <CheckMark checked={pinned} outline={colors.text1} />
      <Text numberOfLines={1} style={[styles.name, { color: blocked ? colors.text1 : colors.text0 }]}>
        {service.name}
      </Text>
    </Touchable>
  );
}

type ArrowProps = { glyph: string; label: string; disabled: boolean; onPress: () => void };

export function Arrow({ glyph, label, disabled, onPress }: ArrowProps) {
  const { colors } = useTheme();
  return (
    <Touchable
      aria-label={label}
      disabled={disabled}
      onPress={onPress}
      borderless
      style={[styles.arrow, disabled && styles.disabled]}
    >
      <Text style={[styles.glyph, { color: colors.text0 }]}>{glyph}</Text>
    </Touchable>
  );
}

const styles = StyleSheet.create({
  card: { gap: 8 },
  head: { flexDirection: "row", flexWrap: "wrap", alignItems: "center", gap: 12 },
  heading: { flexGrow: 1, flexShrink: 1, gap: 2 },
  title: { fontFamily: fonts.bodyBold, fontSize: 16, lineHeight: 21 },
  count: { fontFamily: fonts.bodySemiBold, fontSize: 12, lineHeight: 16 },
  line: { fontFamily: fonts.body, fontSize: 13, lineHeight: 18 },
  notice: { fontFamily: fonts.bodySemiBold, fontSize: 13, lineHeight: 18 },
  row: { flexDirection: "row", alignItems: "center" },
  switch: { flex: 1, flexDirection: "row", alignItems: "center", gap: 12, minHeight: hitTarget },
  name: { flex: 1, fontFamily: fonts.body, fontSize: 15, lineHeight: 20 },
  arrow: { alignItems: "center", justifyContent: "center", minWidth: hitTarget, minHeight: hitTarget },
  glyph: { fontFamily: fonts.bodyBold, fontSize: 18 },
  disabled: { opacity: 0.35 },
});
