import { useService } from '@core/services/use-service';
import { formatPhoneNumber } from '@lib/text/format-phone-number';
import type { Maybe } from '@lib/values/presence';
import { type Reachable, SessionUser } from '@session/user/session-user';
import { observer } from 'mobx-react-lite';
import { OutsideLink } from '../navigation/outside-link';

interface Props {
  person: Maybe<Reachable>;
  /** The trucker for whom a driver works here. */
  truckerId?: Maybe<string>;
}

/** Calls a person. Nothing where the user may not know the number. */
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
