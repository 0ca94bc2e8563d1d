/** A link or a notification may name a screen that this version of the app doesn't have. */
export { StartInstead as default } from "@/root/start-instead";
