import logo from '@platform/page/fallback-logo.svg';
import { Translated } from '@platform/translation/translated';
import type { ReactNode } from 'react';
import { HaulIllustration } from './haul-illustration';

/** The page around signing in and out: the form, and on a wide screen a picture of what lies behind it. */
export function SignInPage({ children }: { children: ReactNode }) {
  return (
    <Translated>
      <div className="grid min-h-dvh grid-cols-1 bg-surface lg:grid-cols-[minmax(28rem,5fr)_7fr]">
        <div className="flex flex-col px-6 py-8 sm:px-10">
          <p className="flex items-center gap-2.5 text-lg font-semibold tracking-tight">
            <img src={logo} alt="" className="size-8" />
            <span translate="no">Ovan</span>
          </p>

          <div className="mx-auto w-full max-w-sm pt-16 pb-20 sm:my-auto sm:pt-8">{children}</div>
        </div>

        <div className="relative m-3 ml-0 flex flex-col justify-end overflow-hidden rounded-2xl bg-[#0d1530] text-white max-lg:hidden">
          <HaulIllustration className="absolute inset-0 size-full" />

          <div className="relative bg-linear-to-t from-[#0d1530] from-55% px-12 pt-24 pb-12">
            <p className="text-3xl font-semibold tracking-tight">Every load, from plant to paver.</p>
            <p className="mt-3 max-w-lg text-base text-white/70">
              Plan the day, dispatch the trucks and follow each ton to the job site, with everyone working
              from the same schedule.
            </p>
          </div>
        </div>
      </div>
    </Translated>
  );
}
