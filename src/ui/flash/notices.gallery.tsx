import { useService } from '@core/services/use-service';
import { sleep } from '@core/tasks/waits';
import { Flash, type FlashOptions } from '@platform/flash/flash';
import { FlashMessages } from '@platform/flash/flash-messages';
import { ExpandableFlash } from '@spare/flash/expandable-flash';
import { Btn } from '../buttons/btn';
import { Specimen } from '../gallery/specimen';
import { type MasqueradeData, MasqueradeFlash } from './masquerade-flash';
import { PrivateInformationFlash } from './private-information-flash';
import { StyledFlash } from './styled-flash';

const NOTICES: FlashOptions[] = [
  { type: 'success', message: 'Plan approved' },
  { type: 'info', message: 'A new shift was assigned to you.', route: 'about.material-types' },
  { type: 'warning', message: 'You do not have permission to view that screen.' },
  {
    type: 'error',
    message: 'Error logging in: the code has expired',
    btnText: 'Login Again',
    action: () => {},
  },
  { type: 'love', message: 'Thank you for your feedback' },
  { type: 'active', message: 'Duplicating 6 plans' },
  {
    label: 'Dana Whitlock',
    message: 'The north gate is closed until nine. '.repeat(5),
    view: ExpandableFlash,
  },
  { view: PrivateInformationFlash },
];

const MASQUERADE: FlashOptions<MasqueradeData> = {
  type: 'warning',
  sticky: true,
  data: {
    user: {
      masqueradeName: 'Priya Raman',
      masqueradeId: '42',
      isHidingMasqueradingIcon: false,
      toggleMasqueradeIcon: () => {},
    },
    exitMasqueradeMode: () => sleep(500),
  },
};

export function NoticesGallery() {
  const flashMessages = useService(FlashMessages);

  return (
    <>
      <Specimen title="Live">
        <Btn onClick={() => flashMessages.success('Saved')}>Show a notice</Btn>
      </Specimen>

      <Specimen title="Types and layouts" layout="bare" className="lg:grid-cols-2">
        {NOTICES.map((options, index) => {
          const View = options.view ?? StyledFlash;

          return <View key={index} flash={new Flash(index, { ...options, sticky: true }, () => {})} />;
        })}
        <MasqueradeFlash flash={new Flash(0, MASQUERADE, () => {})} />
      </Specimen>
    </>
  );
}
