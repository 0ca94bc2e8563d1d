export { PortalScreen as default } from "@/components/portal/portal-screen";
