/*
 * Checks which feed records are accepted as an update and what status a till derives from an
 * answer: available, up to date, or one of the errors.
 */
import { DOWNLOAD_ORIGIN, feedStatus, parseFeed } from './android-update';

/**
 * 3.0.10 is newer than 3.0.9 only when the parts are compared as numbers; compared as text, it
 * would come out older.
 */
const feed = { version: '3.0.10', url: `${DOWNLOAD_ORIGIN}tavro.apk` };

it.each([
  ['as published', feed, true],
  ['blanks around, capitals', { version: ' 3.0.2 ', url: `${DOWNLOAD_ORIGIN}T.APK ` }, true],
  ['letters in the version', { ...feed, version: 'v3.0.2' }, false],
  ['an empty part', { ...feed, version: '3..0' }, false],
  ['a named version', { ...feed, version: '3.0.2-beta' }, false],
  ['another origin', { ...feed, url: 'https://downloads.example.com.evil.test/a.apk' }, false],
  ['a folder', { ...feed, url: `${DOWNLOAD_ORIGIN}old/tavro.apk` }, false],
  ['no package', { ...feed, url: `${DOWNLOAD_ORIGIN}tavro.zip` }, false],
  ['no record', null, false],
])('takes only a package from its own place: %s', (_, body, isValid) => {
  expect(parseFeed(body) !== null).toBe(isValid);
});

// "3.0" against "3.0.0" counts as equal, so a missing part is worth 0, and the status then carries
// the till's own version. An empty own version is an error, not a very old one.
it.each([
  ['3.0.9', feed, { state: 'available', version: '3.0.10' }],
  ['3.0.9', { ...feed, changelogText: '- a' }, { state: 'available', releaseNotes: '- a' }],
  ['3.0.0', { ...feed, version: '3.0' }, { state: 'up-to-date', version: '3.0.0' }],
  ['', feed, { state: 'error', reason: 'failed', message: 'unknown own version' }],
  ['3.0.9', 'x', { state: 'error', reason: 'failed', message: 'bad feed' }],
])('running %j against %j', (appVersion, body, expected) => {
  expect(feedStatus({ status: 200, body, appVersion })).toMatchObject(expected);
});

// The body is a valid feed in both calls, so the status code alone must decide: 0 is offline, 503
// is a failure.
it('tells no connection from a server that fails', () => {
  const answer = { body: feed, appVersion: '1', manual: true };
  expect(feedStatus({ ...answer, status: 0 })).toMatchObject({ reason: 'offline', manual: true });
  expect(feedStatus({ ...answer, status: 503 })).toMatchObject({
    reason: 'failed',
    message: 'HTTP 503',
  });
});
