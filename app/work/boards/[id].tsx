export { WorkPlatformFallback as default } from "@/components/portal/platform-fallbacks";
