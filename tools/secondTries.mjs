/** Lists at the end which tests passed only on a later try: a fault that comes now and then comes to users too. */
export default class SecondTries {
  onTestRunEnd(testModules) {
    const flaky = testModules.flatMap((module) =>
      [...module.children.allTests()].filter((test) => test.diagnostic()?.flaky).map((test) => ({ module, test })),
    )
    if (!flaky.length) return
    console.log('\nPassed only on a later try, and to be mended:')
    for (const { module, test } of flaky) {
      const [fault = 'no reason told'] = test.result().errors?.map(({ message }) => message.split('\n', 1)[0]) ?? []
      console.log(
        `  ${module.relativeModuleId}: ${test.fullName} (${test.diagnostic().retryCount + 1} tries; ${fault})`,
      )
    }
  }
}
