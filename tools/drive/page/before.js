// The program sees the environment of the test driver.
Module['preRun'] = () => Object.assign(ENV, process.env);
