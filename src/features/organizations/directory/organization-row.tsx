import type { LinkTarget } from '@core/router/link-target';
import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import { saveValues } from '@data/persistence/save-values';
import { organizationLink } from '@records/memberships/organization-link';
import { TruckerOption } from '@records/truckers/trucker-options';
import type { OrganizationType } from '@session/navigation/perspectives';
import { SessionUser } from '@session/user/session-user';
import { Badge } from '@ui/badges/badge';
import { Btn } from '@ui/buttons/btn';
import { useMedia } from '@ui/layout/use-media';
import { ListItem } from '@ui/lists/list-item';
import { PopoverPanel } from '@ui/overlays/popover-panel';
import { EditColorHex } from '@ui/settings/color-hex-setting';
import { Facts } from '@ui/text/facts';
import { cn } from '@ui/theme/cn';
import { observer } from 'mobx-react-lite';
import type { Listed, TradingPartner } from './organization-list-state';

interface OrganizationRowProps {
  organization: TradingPartner;
  businessUnits: readonly RecordOf<'business-unit'>[];
  showsBranch: boolean;
}

export const OrganizationRow = observer(function OrganizationRow(props: OrganizationRowProps) {
  const { organization, businessUnits, showsBranch } = props;
  const viewer = useService(SessionUser);
  const { isXs } = useMedia();

  const isTrucker = organization instanceof TruckerOption;
  const accountingId = isTrucker
    ? organization.brokerTruckerVendor?.externalAccountingBrokerVendorId
    : organization.brokerCustomerVendor?.externalAccountingBrokerCustomerId;

  const whereabouts = [
    showsBranch ? organization.broker?.companyName : null,
    organization.companyAddressFormatted,
  ];
  const contacts = [
    organization.phoneNumberFormatted,
    viewer.contactsOf(organization.defaultFinancialContact).emailAddress,
  ];

  return (
    <ListItem
      link={linkTo(organization)}
      leading={isTrucker && <TruckerColor trucker={organization} />}
      title={organization.companyName}
      subtitle={<Facts of={isXs ? whereabouts : [...whereabouts, ...contacts]} />}
      aside={
        <>
          {businessUnits.map((unit) => (
            <Badge key={unit.id}>{unit.companyName}</Badge>
          ))}
          {isTrucker && !organization.isManaged && <Badge>Unmanaged</Badge>}
          {!organization.isActive && <Badge>Inactive</Badge>}
          {accountingId && <span className="tabular-nums">{accountingId}</span>}
        </>
      }
    />
  );
});

export function linkTo(organization: Listed): LinkTarget {
  const { id, recordSchema } = organization;
  const brokerId = 'brokerId' in organization ? organization.brokerId : id;

  return organizationLink(recordSchema.resource as OrganizationType, { brokerId, organizationId: id });
}

const TruckerColor = observer(function TruckerColor({ trucker }: { trucker: TruckerOption }) {
  const { colorHex } = trucker;
  const label = `Color of ${trucker.companyName ?? 'this trucker'}`;

  return (
    <PopoverPanel
      aria-label={label}
      className="w-80"
      trigger={
        <Btn variant="ghost" size="sm" aria-label={label} className="relative z-1 -mx-1.5 px-1.5">
          <span
            style={{ backgroundColor: colorHex ?? undefined }}
            className={cn(
              'block size-4 shrink-0 rounded-full',
              !colorHex && 'border border-dashed border-ink-subtle',
            )}
          />
        </Btn>
      }
    >
      {(close) => (
        <EditColorHex
          model={trucker}
          attribute="colorHex"
          label={label}
          value={colorHex}
          onSave={(values) => saveValues(trucker, values)}
          onCancel={close}
        />
      )}
    </PopoverPanel>
  );
});
