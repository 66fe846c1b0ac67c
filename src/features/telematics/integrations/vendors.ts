import type { RouteName } from '@core/router/route-name';
import { BRANCH } from '@session/navigation/perspectives';

export type VendorKey =
  | 'keepTruckin'
  | 'digitalFleetTrucks'
  | 'samsaraVehicles'
  | 'geotabVehicles'
  | 'teletracNavmanVehicles'
  | 'gpsInsightVehicles'
  | 'verizonRevealVehicles'
  | 'tennaVehicles';

interface Vendor {
  title: string;
  to: RouteName;
  /** Whether the server keeps no records of this provider. Then there is nothing to match. */
  isWithoutRecords?: boolean;
}

/** The providers, by their keys in the deployment's settings. The settings say which branches can use each of them. */
export const VENDORS: Readonly<Record<VendorKey, Vendor>> = {
  keepTruckin: { title: 'Keep Truckin', to: `${BRANCH}.integrations.keep-truckin` },
  digitalFleetTrucks: { title: 'Digital Fleet', to: `${BRANCH}.integrations.digital-fleet-trucks` },
  samsaraVehicles: {
    title: 'Samsara',
    to: `${BRANCH}.integrations.samsara-vehicle-matcher`,
    isWithoutRecords: true,
  },
  geotabVehicles: { title: 'Geotab', to: `${BRANCH}.integrations.geotab-vehicle-matcher` },
  teletracNavmanVehicles: {
    title: 'Teletrac Navman',
    to: `${BRANCH}.integrations.teletrac-navman-vehicle-matcher`,
    isWithoutRecords: true,
  },
  gpsInsightVehicles: { title: 'GPS Insight', to: `${BRANCH}.integrations.gps-insight-vehicle-matcher` },
  verizonRevealVehicles: {
    title: 'Verizon Reveal',
    to: `${BRANCH}.integrations.verizon-reveal-vehicle-matcher`,
  },
  tennaVehicles: {
    title: 'Tenna',
    to: `${BRANCH}.integrations.tenna-vehicle-matcher`,
    isWithoutRecords: true,
  },
};
