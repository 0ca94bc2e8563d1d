import { ApiError } from "@/shell/api/api-client";

export function describeServicesError(error: unknown): string {
  if (!(error instanceof ApiError)) return "Нет соединения с сервером.";
  if (error.status === 401) return "Сессия закончилась. Войдите снова.";
  if (error.status >= 500) return "Сервер временно недоступен. Попробуйте позже.";
  return error.message || "Не удалось загрузить сервисы.";
}
