import { ApiError } from "@/shell/api/api-client";
import { isNetworkError, NETWORK_ERROR_TEXT } from "@/shell/api/error-text";

export const DEVICE_BUSY_TEXT = "Устройство сейчас занято другим звонком";

/** A failure on this device, in words for the member. */
export class DeviceFailure extends Error {
  override readonly name = "DeviceFailure";
}

/** Why a call did not come about. The server's own words count, whatever the status. */
export function callFailureText(error: unknown): string {
  if (error instanceof ApiError || error instanceof DeviceFailure) return error.message;
  return isNetworkError(error) ? NETWORK_ERROR_TEXT : "Не удалось начать звонок";
}
