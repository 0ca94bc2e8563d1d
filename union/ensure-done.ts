import { isRefusal } from "@/shell/api/refusal";

/** A change whose answer was lost has failed only when the portal shows nothing of it. */
export async function ensureDone(request: Promise<void>, isDone: () => Promise<boolean>): Promise<void> {
  try {
    await request;
  } catch (error) {
    if (isRefusal(error) || !(await isDone().catch(() => false))) throw error;
  }
}
