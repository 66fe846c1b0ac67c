import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import { QueryAll } from '@data/loading/query-all';
import { CustomerPicker } from '@features/record-controls/pickers/organization-pickers';
import { joinPresent } from '@lib/text/join';
import type { Maybe } from '@lib/values/presence';
import { agreementName } from '@records/rates/agreement-name';
import type { InputProps } from '@ui/inputs/input-props';
import { useHeldText } from '@ui/inputs/use-held-text';
import { RecordSelect } from '@ui/selects/record-select';
import { useServerSearch } from '@ui/selects/use-server-search';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';

type RateAgreement = RecordOf<'rate-agreement'>;
type Props = InputProps<RateAgreement, RateAgreement | null>;

/** Only the present choice can be inactive. The office has ended it, and new customers still get its prices. */
const labelOf = (agreement: RateAgreement) =>
  joinPresent([agreementName(agreement), agreement.status === 'inactive' && 'No longer active'], ' · ');

/** Chooses one of the branch's customers, and then one of that customer's active rate agreements. */
export const RateAgreementTemplatePicker = observer(function RateAgreementTemplatePicker(props: Props) {
  const [customerId, setCustomerId] = useState(props.value?.buyerId ?? null);
  const unfinished = useHeldText(props);

  function chooseCustomer(id: string | null) {
    if (id === customerId) return;

    setCustomerId(id);
    props.onChange(null);
    // Blocks saving until the user has chosen an agreement, because a customer alone says nothing.
    if (id) unfinished.hold(id, 'Choose one of its agreements, or clear the customer');
    else unfinished.drop();
  }

  return (
    <>
      <CustomerPicker
        label="Copy rates from"
        blankLabel="No customer"
        value={customerId}
        isDisabled={props.isDisabled}
        isClearable
        onChange={chooseCustomer}
      />
      {customerId && (
        <AgreementSelect
          key={customerId}
          {...props}
          customerId={customerId}
          error={unfinished.error}
          onChange={(agreement) => {
            unfinished.drop();
            props.onChange(agreement);
          }}
        />
      )}
    </>
  );
});

const AgreementSelect = observer(function AgreementSelect(props: Props & { customerId: Maybe<string> }) {
  const queryAll = useService(QueryAll);

  const agreements = useServerSearch(
    (q) =>
      queryAll.perform('rate-agreement', {
        filter: { status: 'active', buyer: `Customer|${props.customerId ?? ''}`, q: q || undefined },
      }),
    { minLength: 2 },
  );

  return <RecordSelect<RateAgreement> {...props} {...agreements} labelOf={labelOf} blankLabel="Choose one" />;
});
