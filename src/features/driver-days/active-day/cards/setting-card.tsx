import { useService } from '@core/services/use-service';
import { LocalSettings } from '@platform/storage/local-settings';
import { Btn } from '@ui/buttons/btn';
import { Card } from '@ui/cards/card';
import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';

type Props = { title: string; children: ReactNode } & ({ shownBy: string } | { hiddenBy: string });

/** A card that stays folded or unfolded as the driver left it. A local setting stores this. */
export const SettingCard = observer(function SettingCard({ title, children, ...setting }: Props) {
  const settings = useService(LocalSettings);
  const key = 'shownBy' in setting ? setting.shownBy : setting.hiddenBy;
  const isOpen = settings.isOn(null, key) === 'shownBy' in setting;

  return (
    <Card
      title={title}
      actions={
        <Btn
          icon={isOpen ? 'chevron-up' : 'chevron-down'}
          aria-expanded={isOpen}
          onClick={() => settings.toggleSetting(null, key)}
        >
          {isOpen ? 'Hide' : 'Show'}
        </Btn>
      }
    >
      {isOpen && children}
    </Card>
  );
});
