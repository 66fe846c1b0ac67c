import type { Run } from '@core/tasks/run';
import { useTask } from '@core/views/use-task';
import type { Flash } from '@platform/flash/flash';
import { observer } from 'mobx-react-lite';
import { Btn } from '../buttons/btn';
import { StyledFlash } from './styled-flash';

export interface MasqueradeData {
  user: {
    readonly masqueradeName: string | null | undefined;
    readonly masqueradeId: string | null | undefined;
    readonly isHidingMasqueradingIcon: boolean;
    toggleMasqueradeIcon: () => void;
  };
  exitMasqueradeMode: () => Run<unknown>;
}

export const MasqueradeFlash = observer(function MasqueradeFlash({
  flash,
}: {
  flash: Flash<MasqueradeData>;
}) {
  const { user, exitMasqueradeMode } = flash.data;

  const exitMasqueradeModeTask = useTask({ policy: 'drop' }, function* () {
    yield* exitMasqueradeMode();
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
