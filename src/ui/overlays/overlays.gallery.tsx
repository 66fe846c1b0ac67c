import { useService } from '@core/services/use-service';
import { useTask } from '@core/views/use-task';
import { FlashMessages } from '@platform/flash/flash-messages';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { Btn } from '../buttons/btn';
import { OTHER_SCREEN } from '../gallery/samples';
import { Specimen } from '../gallery/specimen';
import { Tabs } from '../navigation/tabs';
import { Confirm } from './confirm';
import { Dialog } from './dialog';
import { Menu, MenuItem, MenuSection, MenuSeparator } from './menu';

const TABS = [
  { id: 'trucks', label: 'Trucks', count: 14 },
  { id: 'crew', label: 'Crew', count: 6 },
];

export const OverlaysGallery = observer(function OverlaysGallery() {
  const confirm = useService(Confirm);
  const flashMessages = useService(FlashMessages);
  const [placement, setPlacement] = useState<'center' | 'side'>();
  const [tab, setTab] = useState('trucks');

  const scrapTask = useTask(function* () {
    const question = {
      title: 'Scrap this plan?',
      message: 'Its 14 shifts are cancelled.',
      confirmLabel: 'Scrap plan',
      cancelLabel: 'Keep it',
    };

    if (yield* confirm.ask({ ...question, isDestructive: true })) flashMessages.success('Plan scrapped');
  });

  const close = () => setPlacement(undefined);

  return (
    <>
      <Specimen title="Menus and dialogs">
        <Menu trigger={<Btn iconEnd="chevron-down">Actions</Btn>} placement="bottom start">
          <MenuSection title="Plan">
            <MenuItem icon="edit" link={OTHER_SCREEN}>
              Edit
            </MenuItem>
            <MenuItem icon="copy" isDisabled>
              Duplicate
            </MenuItem>
          </MenuSection>
          <MenuSeparator />
          <MenuItem icon="trash-alt" isDestructive onClick={scrapTask.start}>
            Scrap
          </MenuItem>
        </Menu>
        <Btn onClick={() => setPlacement('center')}>Dialog</Btn>
        <Btn onClick={() => setPlacement('side')}>Drawer</Btn>
      </Specimen>

      <Specimen title="Tabs" layout="stack">
        <Tabs aria-label="Resources" tabs={TABS} selected={tab} onSelect={setTab}>
          The {tab} of this plan.
        </Tabs>
      </Specimen>

      {placement && (
        <Dialog
          title="Offer shifts"
          description="Truckers have two hours to answer."
          placement={placement}
          onClose={close}
          actions={
            <>
              <Btn onClick={close}>Cancel</Btn>
              <Btn variant="primary" onClick={() => flashMessages.error('No trucker is available')}>
                Offer
              </Btn>
            </>
          }
        >
          Six shifts go to three truckers.
        </Dialog>
      )}
    </>
  );
});
