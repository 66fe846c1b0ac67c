import { useService } from '@core/services/use-service';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { BRANCH, CUSTOMER } from '@session/navigation/perspectives';
import { BtnGrp } from '@ui/buttons/btn-grp';
import { observer } from 'mobx-react-lite';
import type { InvoiceSearch } from './invoice-search';
import { partyOf } from './invoicing-party';

/** Links the lists of invoices with one another. The filters stay when the user changes to another list. */
export const InvoiceListTabs = observer(function InvoiceListTabs({ screen }: { screen: InvoiceSearch }) {
  const { branch } = useService(NavHierarchy);
  const { type } = partyOf(screen);
  const { trucker: _trucker, 'is-management-service-type': _isDirect, ...query } = screen.query;

  if (type === 'trucker') return null;

  const isOwn = screen.invoiceType === 'broker-invoice';
  const shown = isOwn ? 'own' : screen.isDirect || type === 'customer' ? 'direct' : 'trucker';
  const options = [
    {
      value: 'own',
      label:
        type === 'customer' ? (
          <span className="max-w-48 truncate">{branch?.companyName ?? 'Branch'}</span>
        ) : (
          'Customer'
        ),
    },
    ...(type === 'broker' ? [{ value: 'trucker', label: 'Trucker' }] : []),
    { value: 'direct', label: type === 'customer' ? 'Direct Invoices' : 'Direct' },
  ];

  function changeInvoiceFrom(list: string) {
    if (type === 'customer')
      screen.transitionTo(list === 'own' ? `${CUSTOMER}.invoices` : `${CUSTOMER}.invoices.truckers`, {
        query,
      });
    else if (list === 'own') screen.transitionTo(`${BRANCH}.invoices.customers`, { query });
    else
      screen.transitionTo(`${BRANCH}.invoices.truckers`, {
        query: { ...query, 'is-management-service-type': String(list === 'direct') },
      });
  }

  return (
    <BtnGrp aria-label="Kind of invoice" options={options} selected={shown} onSelect={changeInvoiceFrom} />
  );
});
