import { Stack } from "expo-router";
import { ActivityIndicator, ScrollView, StyleSheet, Text, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";

import { formatSummary, type ProbeOutcome, type StepResult } from "@/calls/connection/network-probe";
import { useNetworkProbe, type AnswererCheck, type NetworkCheck } from "@/calls/connection/use-network-probe";
import { Button } from "@/shell/ui/button";
import { Card } from "@/shell/ui/card";
import { InlineError } from "@/shell/ui/inline-error";
import { PrimaryButton } from "@/shell/ui/primary-button";
import { fonts } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";

/** For whoever looks into calls that don't connect. */
export default function CallsProbeScreen() {
  const { colors } = useTheme();
  const { bottom } = useSafeAreaInsets();
  const { network, startNetwork, answerer, startAnswerer } = useNetworkProbe();
  return (
    <>
      <Stack.Screen options={{ headerShown: true, title: "Проверка связи" }} />
      <ScrollView
        style={[styles.screen, { backgroundColor: colors.bg0 }]}
        contentContainerStyle={[styles.content, { paddingBottom: bottom + 24 }]}
      >
        <Note>
          Проверяет, доходит ли эта сеть до TURN-сервера портала по UDP, TCP и TLS, и проходит ли через него
          трафик. Запустите с домашнего Wi-Fi и с мобильного интернета — строка итога ниже идёт в отчёт
          команды.
        </Note>
        <StartButton
          main
          label="Запустить проверку"
          spokenLabel="Запустить проверку связи"
          running={network.phase === "running"}
          onPress={startNetwork}
        />
        {network.turnConfigured === false ? (
          <Note>TURN на сервере не настроен: проверится только STUN.</Note>
        ) : null}
        {network.error === null ? null : <InlineError message={`Не удалось: ${network.error}`} />}
        {network.plan.length > 0 ? <ResultTable {...network} /> : null}
        {network.phase === "done" ? (
          <View style={styles.summary}>
            <Note>Строка для отчёта (STUN | TURN UDP | TURN TCP | TURN TLS | петля):</Note>
            <Text selectable style={[styles.summaryLine, { color: colors.text0 }]}>
              {formatSummary(network.results, network.loopback)}
            </Text>
          </View>
        ) : null}

        <View style={[styles.line, { backgroundColor: colors.glassBorder }]} />
        <Note>
          Проверка как у звонка: та же связка iceServers, но соединение играет роль ОТВЕЧАЮЩЕГО
          (`setRemoteDescription` → `createAnswer`), как настоящий входящий звонок — не офферера, как шаги
          выше. Пять прогонов подряд, каждый сужает гипотезу: без трека → с микрофоном до offer&apos;а → плюс
          ранний LAN-кандидат → ранний НЕДОСТИЖИМЫЙ кандидат → ранний LAN-кандидат с `gather_continually`.
        </Note>
        <StartButton
          label="Проверка как у звонка (ответчик)"
          spokenLabel="Запустить проверку как у звонка"
          running={answerer.phase === "running"}
          onPress={startAnswerer}
        />
        {answerer.error === null ? null : <InlineError message={`Не удалось: ${answerer.error}`} />}
        {answerer.results.map((result) => (
          <AnswererRun key={result.label} {...result} />
        ))}
      </ScrollView>
    </>
  );
}

function Note({ children }: { children: string }) {
  const { colors } = useTheme();
  return <Text style={[styles.text, { color: colors.text1 }]}>{children}</Text>;
}

type StartButtonProps = {
  main?: boolean;
  label: string;
  spokenLabel: string;
  running: boolean;
  onPress: () => void;
};

function StartButton({ main = false, label, spokenLabel, running, onPress }: StartButtonProps) {
  const { colors } = useTheme();
  const Kind = main ? PrimaryButton : Button;
  return (
    <View>
      <Kind
        label={running ? "Проверяем…" : label}
        spokenLabel={running ? "Проверка идёт" : spokenLabel}
        disabled={running}
        onPress={onPress}
      />
      {running ? (
        <ActivityIndicator style={styles.spinner} color={main ? colors.onAccent : colors.text0} />
      ) : null}
    </View>
  );
}

const OUTCOME_WORDS: Record<ProbeOutcome, string> = { ok: "доступен", fail: "нет", pending: "…" };

function ResultTable({ plan, results, loopback }: NetworkCheck) {
  return (
    <Card style={styles.table}>
      {plan.map(({ transport, label }) => {
        const result = results.find((each) => each.transport === transport);
        return <ResultRow key={transport} label={label} {...result} />;
      })}
      <ResultRow label="Данные через релей (петля)" outcome={loopback} />
    </Card>
  );
}

function ResultRow({
  label,
  outcome = "pending",
  ms = null,
}: { label: string; outcome?: ProbeOutcome } & Partial<Pick<StepResult, "ms">>) {
  const { colors } = useTheme();
  return (
    <View style={styles.row}>
      <Text style={[styles.text, styles.rowLabel, { color: colors.text0 }]}>{label}</Text>
      <Text style={[styles.outcome, { color: outcome === "fail" ? colors.magenta : colors.text0 }]}>
        {OUTCOME_WORDS[outcome]}
        {ms === null ? null : ` · ${ms} мс`}
      </Text>
    </View>
  );
}

function AnswererRun({ label, candidateTypes, ms, timedOut }: AnswererCheck["results"][number]) {
  const { colors } = useTheme();
  const types = candidateTypes.join(", ") || "ни одного";
  const end = timedOut ? "(оборвано по таймауту 8с)" : "(дошёл до конца)";
  return (
    <Text selectable style={[styles.text, { color: colors.text0 }]}>
      {`${label} — типы: ${types}\nСбор: ${ms} мс ${end}`}
    </Text>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1 },
  content: { paddingHorizontal: 16, paddingTop: 12, gap: 16 },
  text: { fontFamily: fonts.body, fontSize: 14, lineHeight: 20 },
  spinner: { position: "absolute", left: 16, top: 0, bottom: 0 },
  table: { gap: 12 },
  row: { flexDirection: "row", gap: 12 },
  rowLabel: { flex: 1 },
  outcome: { fontFamily: fonts.bodySemiBold, fontSize: 14, lineHeight: 20 },
  summary: { gap: 4 },
  summaryLine: { fontFamily: fonts.mono, fontSize: 14, lineHeight: 20 },
  line: { height: 1 },
});
