import { LocationLink } from '@features/shifts/places/location-link';
import { uniq } from '@lib/lists/uniq';
import { formatPhoneNumber } from '@lib/text/format-phone-number';
import { joinPresent } from '@lib/text/join';
import { compact } from '@lib/values/presence';
import { CardRow } from '@ui/cards/card-row';
import { CardSection } from '@ui/cards/card-section';
import { onDemand } from '@ui/loading/on-demand';
import { OutsideLink } from '@ui/navigation/outside-link';
import { observer } from 'mobx-react-lite';
import type { DayJobSite, DayMaterialSite, DayParkingSite, DayShift } from '../records/active-driver-day';

const SitesMap = onDemand(async () => (await import('./sites-map')).SitesMap);

function placeOf(site: DayJobSite | DayMaterialSite | DayParkingSite, shift: DayShift) {
  const isMaterialSite = site.isA('active-driver-day.material-site');
  const isStartSite = site === shift.jobScheduleShift?.startSite;
  const materials = isMaterialSite
    ? (shift.jobProductionPlan?.jobProductionPlanMaterialTypes ?? [])
        .filter(({ materialSiteId }) => materialSiteId === site.id)
        .map(({ displayName, materialType }) => displayName || materialType?.displayName)
    : [];

  return {
    key: site.clientId,
    label: isStartSite ? 'Start at' : isMaterialSite ? 'Material site' : 'Job site',
    icon: isMaterialSite ? ('material-site' as const) : ('job-site' as const),
    isStartSite,
    phoneNumber: 'phoneNumber' in site ? site.phoneNumber : null,
    notes: joinPresent(
      [
        // A plan may have a line for each lift of the same material.
        ...uniq(materials),
        isMaterialSite && site.cbChannel && `CB ${site.cbChannel}`,
        'notes' in site && site.notes,
      ],
      ' · ',
    ),
    site: {
      name: site.name,
      // The office's own wording may name the gate, which the map service's address does not.
      address: site.address || site.addressFormatted,
      addressLatitude: site.addressLatitude,
      addressLongitude: site.addressLongitude,
    },
  };
}

/** Lists the places where the driver starts, loads and delivers. A tap opens the place in the phone's navigation. */
export const ShiftLocations = observer(function ShiftLocations({ shift }: { shift: DayShift }) {
  // The stops of an equipment move have a list of their own.
  if (shift.isEquipmentMovementTripShift) return null;

  const sites = new Set(
    compact([shift.jobScheduleShift?.startSite, ...(shift.job?.materialSites ?? []), shift.jobSite]),
  );
  const places = [...sites].map((site) => placeOf(site, shift));

  return (
    <>
      {places.map(({ key, label, site, phoneNumber, notes }) => (
        <CardRow key={key} label={label}>
          <LocationLink site={site} />
          {phoneNumber && (
            <OutsideLink href={`tel:${phoneNumber}`}>{formatPhoneNumber(phoneNumber)}</OutsideLink>
          )}
          {notes && <span className="block text-[0.8125rem] wrap-anywhere">{notes}</span>}
        </CardRow>
      ))}
      <CardSection title="Map" sectionName={`map ${shift.id}`}>
        <SitesMap places={places} />
      </CardSection>
    </>
  );
});
