import { buildApp } from '../../scripts/build.ts';
import { serveApp } from '../../scripts/serve-app.ts';

/** Builds what has changed and serves it to all tests of the run. */
export default async function serveBuild(): Promise<() => Promise<void>> {
  const app = await serveApp(buildApp(), 0);
  process.env['APP_URL'] = `http://localhost:${app.port}`;
  return app.stop;
}
