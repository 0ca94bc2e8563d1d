import { ApiError } from "@/shell/api/api-client";

export type ScanFailure = {
  kind: "offline" | "not-found" | "bad-barcode" | "bad-photo" | "session" | "server" | "unknown";
  message: string;
  /** Whether the same request is worth another try. */
  retryable: boolean;
};

/** How a failed request of this section is told, whichever it was. */
export function describeScanError(error: unknown): ScanFailure {
  if (!(error instanceof ApiError)) {
    return {
      kind: "offline",
      message: "Нет связи с сервером. В магазине это обычное дело — попробуйте у выхода.",
      retryable: true,
    };
  }
  const { status, message } = error;
  if (status === 404) {
    return { kind: "not-found", message: "Товара с таким штрихкодом пока нет в базе.", retryable: false };
  }
  if (status === 400) {
    const fallback = "Штрихкод не распознан — проверьте цифры.";
    return { kind: "bad-barcode", message: message || fallback, retryable: false };
  }
  if (status === 422) {
    const fallback =
      "Не вижу на снимке слова «Состав» — сфотографируйте ту часть упаковки, где написан состав.";
    return { kind: "bad-photo", message: message || fallback, retryable: false };
  }
  if (status === 401) {
    return { kind: "session", message: "Сессия закончилась. Войдите снова.", retryable: false };
  }
  if (status === 429) {
    return { kind: "server", message: "Слишком много проверок подряд. Подождите минуту.", retryable: true };
  }
  if (status >= 500) {
    const fallback = "Сервер временно недоступен. Попробуйте позже.";
    return { kind: "server", message: message || fallback, retryable: true };
  }
  return { kind: "unknown", message: message || "Не удалось проверить состав.", retryable: true };
}

/** Trouble that the member can't mend alone. */
export function isWorthSupport({ kind }: ScanFailure): boolean {
  return kind === "server" || kind === "unknown";
}
