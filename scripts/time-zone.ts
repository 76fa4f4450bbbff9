// For whatever runs tests: they see the same day wherever they run, and so does the browser.
process.env['TZ'] = 'Asia/Damascus';
