import { useLocalSearchParams } from "expo-router";
import { ActivityIndicator, StyleSheet, Text } from "react-native";

import { Button } from "@/shell/ui/button";
import { Card } from "@/shell/ui/card";
import { fonts } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";
import { AddByPhoto } from "@/wellness/ui/result-add-by-photo";
import { ResultFailure } from "@/wellness/ui/result-failure";
import { SectionPage } from "@/wellness/ui/section-page";
import { VerdictCard } from "@/wellness/ui/verdict-card";
import { useWellnessRecord } from "@/wellness/use-wellness-record";
import { isMissingProduct } from "@/wellness/verdict-wording";
import { useBackInSection } from "@/wellness/way-back";
import { barcodeScanRequest } from "@/wellness/wellness-api";

type Params = { barcode?: string; kind?: string };

export default function WellnessResultScreen() {
  const { barcode = "", kind } = useLocalSearchParams<Params>();
  const way = kind === "manual" ? "manual" : "barcode";
  // Another product's verdict must never stand under this code.
  return <ScanAnswer key={`${way} ${barcode}`} barcode={barcode} kind={way} />;
}

function ScanAnswer({ barcode, kind }: { barcode: string; kind: "barcode" | "manual" }) {
  const { colors } = useTheme();
  const {
    data: result,
    error,
    loading,
    load,
  } = useWellnessRecord("app/wellness/result/[barcode]", (wellness) =>
    wellness.scan(barcodeScanRequest(barcode, kind)),
  );
  const goBack = useBackInSection();
  return (
    <SectionPage
      title="Ответ сканера"
      about={
        <Text selectable style={[styles.barcode, { color: colors.text1 }]}>
          Штрихкод {barcode}
        </Text>
      }
    >
      {error ? (
        <ResultFailure failure={error} retrying={loading} onRetry={load} />
      ) : result ? (
        <>
          <VerdictCard result={result} />
          {isMissingProduct(result) ? <AddByPhoto barcode={barcode} /> : null}
        </>
      ) : (
        <Searching />
      )}
      <Button label="Проверить ещё продукт" onPress={goBack} />
    </SectionPage>
  );
}

function Searching() {
  const { colors } = useTheme();
  return (
    <Card accessible role="progressbar" aria-label="Ищем товар и разбираем состав" style={styles.searching}>
      <ActivityIndicator size="large" color={colors.magenta} />
      <Text style={[styles.text, { color: colors.text1 }]}>Ищем товар и разбираем состав…</Text>
    </Card>
  );
}

const styles = StyleSheet.create({
  barcode: { fontFamily: fonts.mono, fontSize: 14, lineHeight: 20 },
  searching: { alignItems: "center", gap: 12, paddingVertical: 24 },
  text: { fontFamily: fonts.body, fontSize: 15, lineHeight: 22 },
});
