import type { Run } from '@core/tasks/run';
import { useTask } from '@core/views/use-task';
import type { Flash } from '@platform/flash/flash';
import { observer } from 'mobx-react-lite';
import { Btn } from '../buttons/btn';
import { StyledFlash } from './styled-flash';

/** What this notice needs of the session user, who is given as its `data`. */
export interface Masquerader {
  readonly masqueradeName: string | null | undefined;
  readonly masqueradeId: string | null | undefined;
  readonly isHidingMasqueradingIcon: boolean;
  readonly exitMasqueradeModeTask: { perform: () => Run<unknown> };
  toggleMasqueradeIcon: () => void;
}

export const MasqueradeFlash = observer(function MasqueradeFlash({ flash }: { flash: Flash<Masquerader> }) {
  const user = flash.data;

  const exitMasqueradeModeTask = useTask({ policy: 'drop' }, function* () {
    yield* user.exitMasqueradeModeTask.perform();
    flash.close();
  });

  return (
    <StyledFlash
      flash={flash}
      icon="mask"
      actions={
        <>
          <Btn
            icon="sign-out"
            isPending={exitMasqueradeModeTask.isRunning}
            onClick={exitMasqueradeModeTask.start}
          >
            Stop masquerading
          </Btn>
          <Btn onClick={() => user.toggleMasqueradeIcon()}>
            {user.isHidingMasqueradingIcon ? 'Show icon' : 'Hide icon'}
          </Btn>
        </>
      }
    >
      Masquerading as {user.masqueradeName} (#{user.masqueradeId})
    </StyledFlash>
  );
});
