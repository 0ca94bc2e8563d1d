export { WorkPlatformFallback as default } from "@/services/portal/ui/platform-fallbacks";
