import { spawn } from 'node:child_process';

/** Runs a shell command and returns whether it passed. A quiet step prints its output only when it fails. */
export function runStep(name: string, command: string, { isQuiet = true, env = {} } = {}): Promise<boolean> {
  const startedAt = Date.now();
  const child = spawn(command, {
    shell: true,
    env: { ...process.env, ...env },
    stdio: isQuiet ? ['ignore', 'pipe', 'pipe'] : 'inherit',
  });

  const output: Buffer[] = [];
  for (const stream of [child.stdout, child.stderr])
    stream?.on('data', (chunk: Buffer) => output.push(chunk));

  return new Promise((resolve) => {
    child.on('close', (code) => {
      if (code !== 0) process.stdout.write(Buffer.concat(output));
      console.log(
        `${code === 0 ? 'ok    ' : 'FAILED'} ${name} (${Math.round((Date.now() - startedAt) / 1000)} s)`,
      );
      resolve(code === 0);
    });
  });
}
