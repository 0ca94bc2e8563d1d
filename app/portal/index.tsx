export { PortalRouteFallback as default } from "@/components/portal/platform-fallbacks";
