export { PortalRouteFallback as default } from "@/services/portal/ui/platform-fallbacks";
