import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import type { Maybe } from '@lib/values/presence';
import { Clock } from '@platform/clock/clock';
import { zoneOf } from '@records/zones/zone-of';
import { TRUCKER } from '@session/navigation/perspectives';
import { Badge } from '@ui/badges/badge';
import { ListItem } from '@ui/lists/list-item';
import { StatusBadge } from '@ui/status/status-badge';
import { Facts } from '@ui/text/facts';
import { observer } from 'mobx-react-lite';
import { formatPeriod } from './format-period';

interface Props {
  certification: RecordOf<'certification'>;
  /** If true, the row names the trucker, for lists with more than one. */
  namesTrucker?: boolean;
}

export const CertificationRow = observer(function CertificationRow({ certification, namesTrucker }: Props) {
  const { id, certifies, certifiesId, certificationType, effectiveAt, expiresAt, status } = certification;

  const period = formatPeriod(effectiveAt, expiresAt, zoneOf(certification));
  const trucker = namesTrucker && certifies?.isA('trucker') ? certifies : null;

  return (
    <ListItem
      link={{
        to: `${TRUCKER}.certifications.show`,
        params: { trucker_id: certifiesId ?? '', certification_id: id },
      }}
      title={trucker?.companyName ?? certificationType?.name}
      subtitle={<Facts of={[trucker && certificationType?.name, period]} />}
      aside={
        <>
          <ExpiredBadge expiresAt={expiresAt} />
          <StatusBadge status={status} />
        </>
      }
    />
  );
});

export function ExpiredBadge({ expiresAt }: { expiresAt: Maybe<Date> }) {
  const clock = useService(Clock);

  return expiresAt && expiresAt < clock.now() ? <Badge tone="red">Expired</Badge> : null;
}
