export { PortalScreen as default } from "@/services/portal/ui/portal-screen";
