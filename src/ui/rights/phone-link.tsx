import { useService } from '@core/services/use-service';
import { formatPhoneNumber } from '@lib/text/format-phone-number';
import type { Maybe } from '@lib/values/presence';
import { type Reachable, SessionUser } from '@session/user/session-user';
import { observer } from 'mobx-react-lite';
import { OutsideLink } from '../navigation/outside-link';

interface Props {
  person: Maybe<Reachable>;
  /** If the person is a driver, the trucker for whom they work here. */
  truckerId?: Maybe<string>;
}

/** A link that calls a person. If the user may not see the number, it shows nothing. */
export const PhoneLink = observer(function PhoneLink({ person, truckerId }: Props) {
  const { mobileNumber, mobileNumberFormatted } = useService(SessionUser).contactsOf(person, truckerId);

  return (
    mobileNumber && (
      <OutsideLink
        href={`tel:${mobileNumber}`}
        className="relative link touch:after:absolute touch:after:inset-x-0 touch:after:-inset-y-3"
      >
        {mobileNumberFormatted ?? formatPhoneNumber(mobileNumber)}
      </OutsideLink>
    )
  );
});
